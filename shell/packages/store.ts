import { remember } from '../remember'
import { config, phone } from '../services'
import { StartError } from './start-errors'
import { appendStrToHtml, removeCrossorigin, createShellScripts } from './index-page'
import { checkSignature, findDamagedFile, signatureName, updateDigest } from './signature'

export interface PackageInfo {
  id: string
  version: string
  /** Whether the page posts `mounted` when it has started. For older packages, `init` has this meaning. */
  saysMounted?: boolean
}

export interface InstalledPackage extends PackageInfo {
  /** Directory name in `packagesDir`. */
  dir: string
}

const infoName = 'Info.txt'
const packagesDir = '_www/hybrid/html'
const testDir = '__test_h5__'
/** Directory where downloads are unpacked and checked before they are installed. Other apps can't write to it. */
const tmpDir = '_doc/update'
const unpackedDir = `${tmpDir}/unpacked`
/** Storage key for the directory of the last package that has shown home. */
const currentKey = 'mappc.package_dir'
/**
 * Storage key for the directory of a newly installed package. It is removed before the package is shown, so that the package is
 * tried only once.
 */
const nextKey = 'mappc.next_package_dir'
/** Maximum size of an unpacked package in bytes. */
const largestPackage = 200 * 2 ** 20

const getCurrentDir = () => phone.storage.get(currentKey) ?? 'dist'

async function readInfo(directory: string): Promise<PackageInfo | undefined> {
  try {
    const [info, hasPage] = await Promise.all([
      phone.files.readText(`${directory}/${infoName}`),
      phone.files.exists(`${directory}/index.html`),
    ])
    const { id, version, saysMounted } = JSON.parse(info) as Partial<PackageInfo>
    if (id && version && hasPage) return { id: `${id}`, version: `${version}`, saysMounted: !!saysMounted }
  } catch {
    // A missing or unreadable file means that there is no package.
  }
}

async function listPackages() {
  const entries = await phone.files.list(packagesDir)
  return entries.filter(entry => entry.isDirectory && entry.name !== testDir).map(entry => entry.name)
}

async function findFirstPackage(names: string[]): Promise<InstalledPackage | undefined> {
  for (const dir of names) {
    const info = await readInfo(`${packagesDir}/${dir}`)
    if (info) return { ...info, dir }
  }
}

/**
 * Returns the first complete package. Searches in this order: the next package, the one in the directory `running`, the current, the
 * shipped one, then any other.
 */
export async function findPackage(running?: string) {
  const known = [phone.storage.get(nextKey), running, getCurrentDir(), 'dist'].filter(dir => dir != null)
  return (await findFirstPackage(known)) ?? findFirstPackage(await listPackages())
}

/** Whether this is the package that came with the phone app. `false` as soon as another package has shown home. */
export const isShipped = (dir: string) => dir === 'dist' && phone.storage.get(currentKey) === null

/** Clears the temporary directory. Returns the path for the next download. */
export async function resetTmpDir() {
  await phone.files.remove(tmpDir)
  await phone.files.makeDirectory(tmpDir)
  return `${tmpDir}/dist.zip`
}

/** Unpacks an archive into the temporary directory, and returns the path of the unpacked package. */
export async function unpack(archive: string) {
  await phone.files.unpack(archive, unpackedDir, largestPackage)
  const directory = (await phone.files.list(unpackedDir)).find(entry => entry.isDirectory)
  if (!directory) throw new StartError('获取H5包路径失败')
  return `${unpackedDir}/${directory.name}`
}

/**
 * Returns the package's version. Throws if the package has another id, is incomplete or has no valid signature. `mayBeUnsigned` is for
 * packages from a server on the same machine.
 */
export async function checkPackage(directory: string, id: string, mayBeUnsigned: boolean) {
  const signed = await phone.files.exists(`${directory}/${signatureName}`)
  if (signed || !mayBeUnsigned) await checkSignature(phone.files, directory, config.packageKey ?? '')
  const info = await readInfo(directory)
  if (info?.id !== id) throw new Error(`This is ${info ? `the package ${info.id}` : 'no package'}, not ${id}`)
  return info.version
}

/**
 * Adds the bridge and the theme to the package's page, and copies the bridge's test page into the package if the phone has that page.
 * `customized` is the theme as the theme server returned it, or `undefined` if none could be loaded.
 */
export async function reWriteCode(directory: string, customized: unknown) {
  const page = appendStrToHtml(await phone.files.readText(`${directory}/index.html`), createShellScripts(customized))
  if (!page) throw new Error('The package has a page without a body')
  await phone.files.write(`${directory}/index.html`, removeCrossorigin(page))
  await updateDigest(phone.files, directory, 'index.html')
  const testPage = `${packagesDir}/${testDir}/api_test.html`
  if (await phone.files.exists(testPage)) await phone.files.copy(testPage, `${directory}/api_test.html`)
}

/**
 * Moves an unpacked package from `directory` to a new directory among the installed packages, so that the running page's files don't
 * change, and marks it for the next start. If the mark can't be stored, returns `false`, but the package stays installed.
 */
export async function setNextPackage(directory: string) {
  const taken = (await phone.files.list(packagesDir)).map(entry => entry.name)
  const wanted = directory
    .split('/')
    .pop()!
    .replace(/[^\w.-]/g, '_')
  let dir = wanted
  for (let count = 2; taken.includes(dir); count++) dir = `${wanted}-${count}`
  await phone.files.move(directory, `${packagesDir}/${dir}`)
  return remember(nextKey, dir)
}

/** Marks the running package for the next start, unless a newer package is already marked. */
export function keepNextPackage(dir: string) {
  if (phone.storage.get(nextKey) === null) remember(nextKey, dir)
}

/**
 * Removes the mark of a package that is about to be shown. If its page doesn't mount, the next start shows the current package
 * again.
 */
export function clearNextPackage(dir: string) {
  if (phone.storage.get(nextKey) === dir) phone.storage.remove(nextKey)
}

export const isDamaged = async (dir: string) => !!(await findDamagedFile(phone.files, `${packagesDir}/${dir}`))

/** Makes a package count as missing by deleting its `Info.txt`, so that another one is shown or downloaded. */
export const discardPackage = (dir: string) => phone.files.remove(`${packagesDir}/${dir}/${infoName}`)

/** Whether a package hasn't shown home yet. Until it has, the next start may show the previous package again. */
export const isOnTrial = (dir: string) => dir !== getCurrentDir()

/** Called when a package has shown home. Later starts of the app show this package until a newer one is installed. */
export function setCurrentPackage(dir: string) {
  if (isOnTrial(dir)) remember(currentKey, dir)
}

export async function removeOldPackages(running: string) {
  await phone.files.remove(tmpDir)
  const needed = [running, getCurrentDir(), phone.storage.get(nextKey)]
  for (const name of await listPackages()) {
    if (!needed.includes(name)) await phone.files.remove(`${packagesDir}/${name}`)
  }
}
