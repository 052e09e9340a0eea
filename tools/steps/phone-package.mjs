import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, sep } from 'node:path'
import { runInNewContext } from 'node:vm'
import { strFromU8, strToU8 } from 'fflate'
import { tsImport } from 'tsx/esm/api'
import { createArchive, createKeys, derivePublicKey, signFiles } from '../../shell/packages/sign.mjs'
import { UserError } from './processes.mjs'

const packagesFolder = 'dist/packages'

export function getPackageKeys() {
  const kept = '.cache/package-key.txt'
  let privateKey = process.env.PACKAGE_KEY || (existsSync(kept) && readFileSync(kept, 'utf8').trim())
  if (!privateKey) {
    privateKey = createKeys().privateKey
    mkdirSync('.cache', { recursive: true })
    writeFileSync(kept, privateKey + '\n', { mode: 0o600 })
  }
  try {
    return { privateKey, publicKey: derivePublicKey(privateKey) }
  } catch {
    throw new UserError(`${process.env.PACKAGE_KEY ? 'PACKAGE_KEY' : kept} holds no P-256 private key as base64 of its PKCS8 form.`)
  }
}

/**
 * Returns the contents of all files in a folder and its subfolders by path. The paths are relative to the folder, such as "assets/main.js".
 */
export function readFolder(folder) {
  const entries = readdirSync(folder, { recursive: true, withFileTypes: true }).filter(entry => entry.isFile())
  return Object.fromEntries(
    entries.map(entry => {
      const path = join(entry.parentPath, entry.name)
      return [path.slice(folder.length).split(sep).filter(Boolean).join('/'), new Uint8Array(readFileSync(path))]
    }),
  )
}

/** Throws if the settings don't run or contain no server address. Packages have no default address. */
function checkSettings(settings) {
  const window = {}
  window.window = window
  try {
    runInNewContext(settings, window)
  } catch ({ message }) {
    throw new UserError(`The settings don't run: ${message}`)
  }
  if (!window.QUORVIA_SETTINGS?.serverHost) throw new UserError('The settings name no serverHost in window.QUORVIA_SETTINGS.')
}

/** `files` contains the contents by path, as `readFolder` returns them. */
function hashFiles(files) {
  const hash = createHash('sha256')
  for (const path of Object.keys(files).sort()) hash.update(path).update(files[path])
  return hash.digest('hex').slice(0, 8)
}

/**
 * Creates an unsigned package from the built web app, and returns its files by path. `settings` is the text of its `settings.js`. A hash of
 * the files is added to `version`, because phones only download packages with a different version. By default, `version` contains the time
 * of the last commit in `web/`.
 * @param {{ settings: string, version?: string }} options
 */
export async function createPackage({ settings, version }) {
  checkSettings(settings)
  const built = readFolder('dist/package')
  const page = strFromU8(built['index.html']).replace('<script', '<script src="../bridge.js"></script>\n    <script')
  const files = { ...built, 'settings.js': strToU8(settings), 'index.html': strToU8(page) }
  const { buildVersion } = await tsImport('../version.ts', import.meta.url)
  const info = { id: 'qyr_app_CRM', version: `${version ?? buildVersion('web')}-${hashFiles(files)}`, saysMounted: true }
  return { ...files, 'Info.txt': strToU8(JSON.stringify(info)) }
}

export async function createMerchantPackage({ url }, options) {
  const settings = await (await fetch(`${url}/settings.js`)).text()
  return createPackage({ settings, ...options })
}

/**
 * Returns a warning if the time in the package's version is in the future, or earlier than that of the last published package or of the
 * newest commit in `web/`. Phones don't install a package whose version has an earlier time than the installed one.
 */
export async function findTimeMistake(files, folder = packagesFolder) {
  const { id, version } = JSON.parse(strFromU8(files['Info.txt']))
  const { canReplace } = await tsImport('../../shell/packages/versions.ts', import.meta.url)
  const { getCommitTimes, versionAt } = await tsImport('../version.ts', import.meta.url)
  const isRefused = (offered, installed) => offered !== installed && !canReplace(offered, installed)

  if (isRefused(versionAt(Date.now() / 1000), version)) {
    return `The time in the version ${version} is in the future. Phones that install it will refuse all packages with an earlier time.`
  }
  const latest = join(folder, id, 'latest.txt')
  const newestCommit = Math.max(0, ...getCommitTimes('web'))
  const earlier = [...(existsSync(latest) ? [readFileSync(latest, 'utf8').trim()] : []), versionAt(newestCommit)]
  const newer = earlier.find(each => isRefused(version, each))
  if (newer) return `The time in the version ${version} is too early. Phones that have installed ${newer} will refuse the package.`
}

export function publishPackage(files, folder = packagesFolder) {
  const { id, version } = JSON.parse(strFromU8(files['Info.txt']))
  mkdirSync(join(folder, id), { recursive: true })
  const archive = join(folder, id, `${version}.zip`)
  writeFileSync(archive, createArchive(version, signFiles(files, getPackageKeys().privateKey)))
  writeFileSync(join(folder, id, 'latest.txt'), version + '\n')
  return archive
}

let again = 0

/** Publishes the same package again with a new version, for testing updates. Returns the version. */
export function publishNewVersion(files, folder) {
  const info = JSON.parse(strFromU8(files['Info.txt']))
  const version = `${info.version}-${++again}`
  publishPackage({ ...files, 'Info.txt': strToU8(JSON.stringify({ ...info, version })) }, folder)
  return version
}
