import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, sep } from 'node:path'
import { runInNewContext } from 'node:vm'
import { strFromU8, strToU8 } from 'fflate'
import { tsImport } from 'tsx/esm/api'
import { createArchive, makeKeys, derivePublicKey, signFiles } from '../../shell/packages/sign.mjs'
import { Trouble } from './processes.mjs'

export const packagesFolder = 'dist/packages'

/** The key that signs this machine's packages, and the one that phones check them with. */
export function packageKeys() {
  const kept = '.cache/package-key.txt'
  let privateKey = process.env.PACKAGE_KEY || (existsSync(kept) && readFileSync(kept, 'utf8').trim())
  if (!privateKey) {
    privateKey = makeKeys().privateKey
    mkdirSync('.cache', { recursive: true })
    writeFileSync(kept, privateKey + '\n', { mode: 0o600 })
  }
  try {
    return { privateKey, publicKey: derivePublicKey(privateKey) }
  } catch {
    throw new Trouble(`${process.env.PACKAGE_KEY ? 'PACKAGE_KEY' : kept} holds no P-256 private key as base64 of its PKCS8 form.`)
  }
}

/** All files below a folder, by their paths in it. */
export function readFolder(folder) {
  const entries = readdirSync(folder, { recursive: true, withFileTypes: true }).filter(entry => entry.isFile())
  return Object.fromEntries(entries.map(entry => {
    const path = join(entry.parentPath, entry.name)
    return [path.slice(folder.length).split(sep).filter(Boolean).join('/'), new Uint8Array(readFileSync(path))]
  }))
}

/** A phone has no server that it got the app from, so the settings have to name one. */
function checkSettings(settings) {
  const window = {}
  window.window = window
  try {
    runInNewContext(settings, window)
  } catch ({ message }) {
    throw new Trouble(`The settings don't run: ${message}`)
  }
  if (!window.QUORVIA_SETTINGS?.serverHost) throw new Trouble('The settings name no serverHost in window.QUORVIA_SETTINGS.')
}

function digestOf(files) {
  const hash = createHash('sha256')
  for (const path of Object.keys(files).sort()) hash.update(path).update(files[path])
  return hash.digest('hex').slice(0, 8)
}

/**
 * The built web app as a package: with its `Info.txt`, and with the phone's services loaded first. Phones fetch what has
 * another version than theirs, so whatever changes in a package changes its version.
 * @param {{ settings: string, version?: string }} options
 */
export async function makePackage({ settings, version }) {
  checkSettings(settings)
  const built = readFolder('dist/package')
  const page = strFromU8(built['index.html']).replace('<script', '<script src="../bridge.js"></script>\n    <script')
  const files = { ...built, 'settings.js': strToU8(settings), 'index.html': strToU8(page) }
  const { buildVersion } = await tsImport('../version.ts', import.meta.url)
  const info = { id: 'qyr_app_CRM', version: `${version ?? buildVersion('web')}-${digestOf(files)}`, saysMounted: true }
  return { ...files, 'Info.txt': strToU8(JSON.stringify(info)) }
}

/**
 * The built web app as a package for the phones of a merchant's staff.
 * @param {{ url: string }} merchant
 * @param {{ version?: string }} [options]
 */
export async function packageFor({ url }, options) {
  const settings = await (await fetch(`${url}/settings.js`)).text()
  return makePackage({ settings, ...options })
}

/** Signs a package and makes it the latest that the upgrade server offers; answers with its archive's path. */
export function publish(files, folder = packagesFolder) {
  const { id, version } = JSON.parse(strFromU8(files['Info.txt']))
  mkdirSync(join(folder, id), { recursive: true })
  const archive = join(folder, id, `${version}.zip`)
  writeFileSync(archive, createArchive(version, signFiles(files, packageKeys().privateKey)))
  writeFileSync(join(folder, id, 'latest.txt'), version + '\n')
  return archive
}

let again = 0

/** Offers the same web app under a later version, so that a phone has something to install; answers with that version. */
export function publishAgain(files, folder) {
  const info = JSON.parse(strFromU8(files['Info.txt']))
  const version = `${info.version}-${++again}`
  publish({ ...files, 'Info.txt': strToU8(JSON.stringify({ ...info, version })) }, folder)
  return version
}
