import { accessSync, constants, statSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { nodeProgram, runProgram, UserError } from './processes.mjs'

// Programs that can be used, the preferred ones first. "chromium-headless-shell" has no window, tabs and address bar, which take half
// of the computing time of the end-to-end tests.
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
// Browsers that aren't in PATH: Chrome on macOS and Windows, and Edge, which is part of Windows.
const browsersOutsidePath = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:/Program Files/Google/Chrome/Application/chrome.exe',
  'C:/Program Files (x86)/Microsoft/Edge/Application/msedge.exe',
]

/**
 * Returns the path of the browser for tests and measurements: the environment variable CHROMIUM, or an installed
 * browser. `undefined` if there is none.
 */
export function findBrowser() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const folders = (process.env.PATH ?? '').split(delimiter)
  return [...names.flatMap(name => folders.map(folder => join(folder, name))), ...browsersOutsidePath].find(isExecutable)
}

function isExecutable(file) {
  try {
    accessSync(file, constants.X_OK)
    return statSync(file).isFile()
  } catch {
    return false
  }
}

/** Installs a browser and a Chinese font if they are missing. */
export async function ensureBrowser() {
  const browser = findBrowser()
  if (browser && !isExecutable(browser)) throw new UserError(`CHROMIUM is set to ${browser}, which is not an executable file.`)
  const canUseApt = process.getuid?.() === 0 && (await runProgram(['apt-get', '--version'])).ok

  // Without a Chinese font, tests and measurements work, too.
  if (!(await hasChineseFont())) {
    if (canUseApt) await installSystemPackages('fontconfig', 'fonts-noto-cjk')
    else console.log('No Chinese font was found, so pictures will show boxes. On Debian: sudo apt-get install fontconfig fonts-noto-cjk')
  }
  if (browser || (await hasDownloadedBrowser())) return
  // Only Debian has this package. For other systems, Playwright downloads Chromium.
  if (canUseApt && (await installSystemPackages('chromium-headless-shell'))) return
  console.log('Downloading a browser.')
  const download = nodeProgram('@playwright/test/cli.js', 'install', '--only-shell', ...(canUseApt ? ['--with-deps'] : []), 'chromium')
  await runProgram(download, { aloud: true })
  if (await hasDownloadedBrowser()) return
  throw new UserError(
    'The tests need Chromium or Chrome. Install one (on Debian: sudo apt-get install chromium-headless-shell), or name its program in the setting CHROMIUM.',
  )
}

/** Whether the browser that Playwright has downloaded starts. The download may be incomplete, or system libraries may be missing. */
async function hasDownloadedBrowser() {
  const { chromium } = await import('@playwright/test')
  try {
    await (await chromium.launch()).close()
    return true
  } catch {
    return false
  }
}

/** Whether a Chinese font is installed. Only checked on Linux; other systems have one. */
async function hasChineseFont() {
  if (process.platform !== 'linux') return true
  const { ok, output } = await runProgram(['fc-list', ':lang=zh'])
  return ok && output.trim() !== ''
}

/** Installs packages with apt and returns whether this succeeded. If not, prints the reason. */
async function installSystemPackages(...packages) {
  console.log(`Installing ${packages.join(' and ')}.`)
  const apt = ['apt-get', '-qq', '-o', 'Acquire::Retries=3', '-o', 'DPkg::Lock::Timeout=120']
  let result
  for (let attempt = 1; attempt <= 3 && !result?.ok; attempt++) {
    await runProgram([...apt, 'update'])
    const install = [...apt, 'install', '-y', '--no-install-recommends', ...packages]
    result = await runProgram(install, { settings: { DEBIAN_FRONTEND: 'noninteractive' } })
  }
  if (!result.ok) console.log(result.output.trim())
  return result.ok
}
