import { accessSync, constants, statSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { runProgram, UserError } from './processes.mjs'

// Programs that can be used, the preferred ones first. "chromium-headless-shell" has no window, tabs and address bar, which take half
// of the computing time of the end-to-end tests.
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
const macBrowser = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome'

/**
 * Returns the path of the browser for tests and measurements: the environment variable CHROMIUM, or an installed
 * browser. `undefined` if there is none.
 */
export function findBrowser() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const folders = (process.env.PATH ?? '').split(delimiter)
  return [...names.flatMap(name => folders.map(folder => join(folder, name))), macBrowser].find(isExecutable)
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
  const missing = [...(browser ? [] : ['chromium-headless-shell']), ...((await hasChineseFont()) ? [] : ['fontconfig', 'fonts-noto-cjk'])]
  if (!missing.length) return

  const hasApt = (await runProgram(['apt-get', '--version'])).ok
  if (hasApt && process.getuid?.() === 0) {
    console.log(`Installing ${missing.join(' and ')}.`)
    const installation = installSystemPackages(missing)
    // With a browser, tests and measurements also work without the font.
    await (browser ? installation.catch(({ message }) => console.log(message)) : installation)
  } else if (!browser) {
    throw new UserError(
      hasApt
        ? `The tests need a browser. Type: sudo apt-get install ${missing.join(' ')}`
        : 'The tests need Chromium or Chrome. Install one, or name its program in the setting CHROMIUM.',
    )
  } else if (process.platform === 'linux') {
    console.log('No Chinese font was found, so pictures will show boxes. On Debian: sudo apt-get install fonts-noto-cjk')
  }
}

/** Whether a Chinese font is installed. Only checked on Linux; other systems have one. */
async function hasChineseFont() {
  if (process.platform !== 'linux') return true
  const { ok, output } = await runProgram(['fc-list', ':lang=zh'])
  return ok && output.trim() !== ''
}

async function installSystemPackages(packages) {
  const apt = ['apt-get', '-qq', '-o', 'Acquire::Retries=3', '-o', 'DPkg::Lock::Timeout=120']
  let output = ''
  for (let attempt = 1; attempt <= 3; attempt++) {
    await runProgram([...apt, 'update'])
    const install = [...apt, 'install', '-y', '--no-install-recommends', ...packages]
    const result = await runProgram(install, { settings: { DEBIAN_FRONTEND: 'noninteractive' } })
    if (result.ok) return
    output = result.output
  }
  throw new UserError(`The system's packages ${packages.join(' and ')} could not be installed:\n${output.trim()}`)
}
