import type { Files } from '../phone-kit/phone'

/**
 * Signature of a package: `Files.txt` lists its files and their digests in the format of `sha256sum`; `Files.sig` is
 * the base64 signature of that list. After the installation, the list is only used to find damaged files.
 */
const listName = 'Files.txt'
export const signatureName = 'Files.sig'

const fromBase64 = (text: string) => Uint8Array.from(atob(text.trim()), letter => letter.charCodeAt(0))

async function hashContent(content: Uint8Array<ArrayBuffer>) {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', content))
  return Array.from(digest, byte => byte.toString(16).padStart(2, '0')).join('')
}

async function listPaths(files: Files, directory: string): Promise<string[]> {
  const paths: string[] = []
  for (const { name, isDirectory } of await files.list(directory)) {
    if (!isDirectory) paths.push(name)
    else for (const below of await listPaths(files, `${directory}/${name}`)) paths.push(`${name}/${below}`)
  }
  return paths
}

const parseList = (list: Uint8Array) =>
  new Map(
    new TextDecoder()
      .decode(list)
      .split('\n')
      .filter(Boolean)
      .map(line => {
        const [digest, ...path] = line.split('  ')
        return [path.join('  '), digest]
      }),
  )

async function findDamaged(files: Files, directory: string, signed: Map<string, string | undefined>) {
  const isIntact = async (path: string) =>
    (await files.exists(`${directory}/${path}`)) && signed.get(path) === (await hashContent(await files.readBytes(`${directory}/${path}`)))
  const paths = [...signed.keys()]
  const results = await Promise.all(paths.map(isIntact))
  return paths.find((_, index) => !results[index])
}

/** Throws if the signature is missing or wrong, or if the directory doesn't contain exactly the signed files. */
export async function checkSignature(files: Files, directory: string, publicKey: string) {
  const list = await files.readBytes(`${directory}/${listName}`)
  const signature = fromBase64(await files.readText(`${directory}/${signatureName}`))
  const algorithm = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }
  const key = await crypto.subtle.importKey('spki', fromBase64(publicKey), algorithm, false, ['verify'])
  if (!(await crypto.subtle.verify(algorithm, key, signature, list))) throw new Error('The package has a wrong signature')

  const signed = parseList(list)
  const added = (await listPaths(files, directory)).find(path => path !== listName && path !== signatureName && !signed.has(path))
  const wrong = added ?? (await findDamaged(files, directory, signed))
  if (wrong) throw new Error(`${wrong} is not what was signed`)
}

export async function updateDigest(files: Files, directory: string, path: string) {
  const list = `${directory}/${listName}`
  if (!(await files.exists(list))) return
  const digests = parseList(await files.readBytes(list)).set(path, await hashContent(await files.readBytes(`${directory}/${path}`)))
  await files.write(list, [...digests].map(([each, digest]) => `${digest}  ${each}\n`).join(''))
}

/**
 * Returns the path of the first missing or damaged file of an installed package. A package without a list of its files counts as intact. If
 * the list is empty, returns the path of the list.
 */
export async function findDamagedFile(files: Files, directory: string) {
  const list = `${directory}/${listName}`
  if (!(await files.exists(list))) return
  const digests = parseList(await files.readBytes(list))
  return digests.size ? findDamaged(files, directory, digests) : listName
}
