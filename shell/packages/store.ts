import { config, phone } from '../services'
import { Fatal } from './failures'
import { appendStrToHtml, removeCrossorigin, shellElements } from './index-page'
import { checkSignature, signatureName } from './signature'

/** What `Info.txt` in a package says of it. */
export interface PackageInfo {
  id: string
  version: string
  /** Its page posts `mounted`. Older packages don't, and count as mounted when their page has loaded. */
  saysMounted?: boolean
}

export interface InstalledPackage extends PackageInfo {
  /** Its directory's name in `packagesDir`. */
  dir: string
}

const packagesDir = '_www/hybrid/html'
const testDir = '__test_h5__'
/** A private place: what is fetched and unpacked here is no package yet, and nobody else can change it. */
const tmpDir = '_doc/update'
const unpackedDir = `${tmpDir}/unpacked`
/** Names the directory of the last package whose page has mounted. */
const currentKey = 'mappc.package_dir'
/** Names the directory of a newer one that the next start tries. It's gone before that is shown: a package has one try. */
const nextKey = 'mappc.next_package_dir'
/** Far more than a web app needs, and little enough for every phone. */
const largestPackage = 200 * 2 ** 20

const currentDir = () => phone.storage.get(currentKey) ?? 'dist'

async function readInfo(directory: string): Promise<PackageInfo | undefined> {
  try {
    const [info, hasPage] = await Promise.all([
      phone.files.readText(`${directory}/Info.txt`),
      phone.files.exists(`${directory}/index.html`),
    ])
    const { id, version, saysMounted } = JSON.parse(info) as Partial<PackageInfo>
    if (id && version && hasPage) return { id: `${id}`, version: `${version}`, saysMounted: !!saysMounted }
  } catch {
    // Whatever is missing or unreadable, there is no package here.
  }
}

async function packageNames() {
  const entries = await phone.files.list(packagesDir)
  return entries.filter(entry => entry.isDirectory && entry.name !== testDir).map(entry => entry.name)
}

async function firstPackage(names: string[]): Promise<InstalledPackage | undefined> {
  for (const dir of names) {
    const info = await readInfo(`${packagesDir}/${dir}`)
    if (info) return { ...info, dir }
  }
}

/** The newest package: the one to try, the one that runs, the current one, the shipped one, else whatever whole one there is. */
export async function findPackage(running?: string) {
  const known = [phone.storage.get(nextKey), running, currentDir(), 'dist'].filter(dir => dir != null)
  return (await firstPackage(known)) ?? firstPackage(await packageNames())
}

/** Whether it is the one that came with the phone app. */
export const isShipped = (dir: string) => dir === 'dist' && phone.storage.get(currentKey) === null

/** An empty place for the next download; answers with the archive's path to be. */
export async function emptyTmpDir() {
  await phone.files.remove(tmpDir)
  await phone.files.makeDirectory(tmpDir)
  return `${tmpDir}/dist.zip`
}

/** Unpacks an archive into the private place and answers with the directory of the package in it. */
export async function unpack(archive: string) {
  await phone.files.unpack(archive, unpackedDir, largestPackage)
  const directory = (await phone.files.list(unpackedDir)).find(entry => entry.isDirectory)
  if (!directory) throw new Fatal('获取H5包路径失败')
  return `${unpackedDir}/${directory.name}`
}

/**
 * Answers with the version of an unpacked package. Throws unless it is the one that was asked for, whole and from the
 * right hands. A server on this very machine may send one without a signature.
 */
export async function checkPackage(directory: string, id: string, mayBeUnsigned: boolean) {
  const signed = await phone.files.exists(`${directory}/${signatureName}`)
  if (signed || !mayBeUnsigned) await checkSignature(phone.files, directory, config.packageKey ?? '')
  const info = await readInfo(directory)
  if (info?.id !== id) throw new Error(`This is ${info ? `the package ${info.id}` : 'no package'}, not ${id}`)
  return info.version
}

/** Fits the package's page to the web view, and lays the bridge's test page beside it. */
export async function reWriteCode(directory: string, customized: unknown) {
  const page = appendStrToHtml(await phone.files.readText(`${directory}/index.html`), shellElements(customized))
  if (!page) throw new Error('The package has a page without a body')
  await phone.files.write(`${directory}/index.html`, removeCrossorigin(page))
  const testPage = `${packagesDir}/${testDir}/api_test.html`
  if (await phone.files.exists(testPage)) await phone.files.copy(testPage, `${directory}/api_test.html`)
}

/**
 * Moves the finished package in beside the others, under a name that none has: no running page's files ever change.
 * Then the next start is to try it, which is one write.
 */
export async function makeNext(directory: string) {
  const taken = (await phone.files.list(packagesDir)).map(entry => entry.name)
  const wanted = directory.split('/').pop()!.replace(/[^\w.-]/g, '_')
  let dir = wanted
  for (let count = 2; taken.includes(dir); count++) dir = `${wanted}-${count}`
  await phone.files.move(directory, `${packagesDir}/${dir}`)
  phone.storage.set(nextKey, dir)
}

/** Called before a package is shown: should it not come up, the next start shows the current one. */
export function useTry(dir: string) {
  if (phone.storage.get(nextKey) === dir) phone.storage.remove(nextKey)
}

export const isOnTrial = (dir: string) => dir !== currentDir()

/** Its page has mounted: from now on every start may show it. */
export function makeCurrent(dir: string) {
  if (isOnTrial(dir)) phone.storage.set(currentKey, dir)
}

/** Deletes every package but the current one, the next and the one that is running, and what the last download has left. */
export async function removeOldPackages(running: string) {
  await phone.files.remove(tmpDir)
  const needed = [running, currentDir(), phone.storage.get(nextKey)]
  for (const name of await packageNames()) {
    if (!needed.includes(name)) await phone.files.remove(`${packagesDir}/${name}`)
  }
}
