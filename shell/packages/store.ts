import { config, phone } from '../services'
import { Fatal } from './failures'
import { appendStrToHtml, removeCrossorigin, shellElements } from './index-page'
import { checkSignature, signatureName } from './signature'

/** What `Info.txt` in a package says of it. */
export interface PackageInfo {
  id: string
  version: string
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
/** Names the current package's directory. This one text decides what the next start shows. */
const currentKey = 'mappc.package_dir'

async function readInfo(directory: string): Promise<PackageInfo | undefined> {
  try {
    const [info, hasPage] = await Promise.all([
      phone.files.readText(`${directory}/Info.txt`),
      phone.files.exists(`${directory}/index.html`),
    ])
    const { id, version } = JSON.parse(info) as Partial<PackageInfo>
    if (id && version && hasPage) return { id: `${id}`, version: `${version}` }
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

/** The package to show: the current one, else the shipped one, else whatever whole one there is. */
export async function findPackage() {
  return (await firstPackage([phone.storage.get(currentKey) ?? 'dist', 'dist'])) ?? firstPackage(await packageNames())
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
  await phone.files.unpack(archive, unpackedDir)
  const directory = (await phone.files.list(unpackedDir)).find(entry => entry.isDirectory)
  if (!directory) throw new Fatal('获取H5包路径失败')
  return `${unpackedDir}/${directory.name}`
}

/**
 * Throws unless the unpacked directory is the package that was asked for, whole and from the right hands. A server on
 * this very machine may send one without a signature.
 */
export async function checkPackage(directory: string, id: string, mayBeUnsigned: boolean) {
  const signed = await phone.files.exists(`${directory}/${signatureName}`)
  if (signed || !mayBeUnsigned) await checkSignature(phone.files, directory, config.packageKey ?? '')
  const info = await readInfo(directory)
  if (info?.id !== id) throw new Error(`This is ${info ? `the package ${info.id}` : 'no package'}, not ${id}`)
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
 * Then it is made current, in one write.
 */
export async function makeCurrent(directory: string) {
  const taken = (await phone.files.list(packagesDir)).map(entry => entry.name)
  const wanted = directory.split('/').pop()!.replace(/[^\w.-]/g, '_')
  let dir = wanted
  for (let count = 2; taken.includes(dir); count++) dir = `${wanted}-${count}`
  await phone.files.move(directory, `${packagesDir}/${dir}`)
  phone.storage.set(currentKey, dir)
}

/** Deletes every package but the current one and the one that is running, and what the last download has left. */
export async function removeOldPackages(running: string) {
  await phone.files.remove(tmpDir)
  const current = phone.storage.get(currentKey)
  if (!current) return
  for (const name of await packageNames()) {
    if (name !== current && name !== running) await phone.files.remove(`${packagesDir}/${name}`)
  }
}
