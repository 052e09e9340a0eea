import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, sep } from 'node:path'
import { strFromU8, strToU8 } from 'fflate'
import { tsImport } from 'tsx/esm/api'
import { archiveOf, makeKeys, publicKeyOf, signFiles } from '../../shell/packages/sign.mjs'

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
  return { privateKey, publicKey: publicKeyOf(privateKey) }
}

/** All files below a folder, by their paths in it. */
export function readFolder(folder) {
  const entries = readdirSync(folder, { recursive: true, withFileTypes: true }).filter(entry => entry.isFile())
  return Object.fromEntries(entries.map(entry => {
    const path = join(entry.parentPath, entry.name)
    return [path.slice(folder.length).split(sep).filter(Boolean).join('/'), new Uint8Array(readFileSync(path))]
  }))
}

/**
 * The built web app as a package: with its `Info.txt`, and with the phone's services loaded first.
 * @param {{ settings?: string, version?: string, folder?: string }} [options]
 */
export async function makePackage({ settings, version, folder = 'dist/package' } = {}) {
  const files = readFolder(folder)
  const page = strFromU8(files['index.html']).replace('<script', '<script src="../bridge.js"></script>\n    <script')
  const { buildVersion } = await tsImport('../version.ts', import.meta.url)
  return {
    ...files,
    ...(settings && { 'settings.js': strToU8(settings) }),
    'index.html': strToU8(page),
    'Info.txt': strToU8(JSON.stringify({ id: 'qyr_app_CRM', version: version ?? buildVersion('web') })),
  }
}

/**
 * The built web app as a package for the phones of a merchant's staff.
 * @param {{ url: string }} merchant
 * @param {{ version?: string, folder?: string }} [options]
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
  writeFileSync(archive, archiveOf(version, signFiles(files, packageKeys().privateKey)))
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
