import { accessSync, constants, existsSync, readFileSync } from 'node:fs'
import { runProgram, UserError } from './processes.mjs'

/**
 * Installs the packages from the lock file if necessary. This module only imports Node.js itself, because no package may be installed yet.
 */
export async function ensurePackages() {
  const { engines } = readJson('package.json')
  const needed = engines.node.match(/\d+/g).map(Number)
  const found = process.versions.node.split('.').map(Number)
  if (found[0] < needed[0] || (found[0] === needed[0] && found[1] < needed[1])) {
    throw new UserError(`Node.js ${needed.join('.')} or newer is needed, and this is ${process.versions.node}.`)
  }
  try {
    accessSync('.', constants.W_OK)
  } catch {
    throw new UserError(`The folder ${process.cwd()} can't be written to. Copy the project to a folder of your own.`)
  }
  if (arePackagesInstalled()) return
  console.log('Installing packages. This is needed once and takes about a minute.')
  // npm stores its path in `npm_execpath` for the scripts that it runs.
  const npm = process.env.npm_execpath ? [process.execPath, process.env.npm_execpath] : ['npm']
  const { ok, output } = await runProgram([...npm, 'ci', '--no-audit', '--no-fund', '--fetch-retry-maxtimeout=10000'])
  if (!ok) throw new UserError(describeInstallError(output))
}

const readJson = file => JSON.parse(readFileSync(file, 'utf8'))

/** Whether the packages are installed in the versions of the lock file. Optional packages can be missing. */
function arePackagesInstalled() {
  const noted = 'node_modules/.package-lock.json'
  if (!existsSync(noted)) return false
  const there = readJson(noted).packages
  return Object.entries(readJson('package-lock.json').packages).every(
    ([path, wanted]) => !path || (there[path] ? there[path].version === wanted.version : wanted.optional),
  )
}

function describeInstallError(output) {
  if (output === 'spawn npm ENOENT') return 'npm was not found. It comes with Node.js: install that again, whole.'
  if (/ENOTFOUND|EAI_AGAIN|ECONNREFUSED|ECONNRESET|ETIMEDOUT|ENETUNREACH/.test(output)) {
    return 'The packages could not be fetched: npm does not reach its registry. Check the network and start again.'
  }
  if (/ENOSPC/.test(output)) return 'The packages could not be installed: the disk is full.'
  if (/EACCES|EPERM|EROFS/.test(output)) {
    return `The packages could not be installed: something in ${process.cwd()} can't be written to.`
  }
  return `npm could not install the packages:\n${output.trim().split('\n').slice(-12).join('\n')}`
}
