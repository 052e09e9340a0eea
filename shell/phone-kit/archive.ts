import { unzipSync } from 'fflate'

/** Returns an entry's path relative to the target folder, or `undefined` if the entry would be written outside this folder. */
function toSafePath(name: string) {
  const parts = name.split('/').filter(part => part && part !== '.')
  const leaves = /^[/\\]|\\|^\w:|\0/.test(name) || parts.includes('..')
  return leaves ? undefined : parts.join('/')
}

/** Returns the size of all files in bytes, without unpacking them. */
function getUnpackedSize(archive: Uint8Array) {
  let sum = 0
  unzipSync(archive, {
    filter({ size, originalSize }) {
      sum += Math.max(size, originalSize)
      return false
    },
  })
  return sum
}

/**
 * Returns the path and the content of each file in a zip archive. Throws if the archive isn't complete, has a path outside its folder or
 * unpacks to more than `limit` bytes. Doesn't verify checksums, so changed bytes in a file can stay unnoticed.
 */
export function readArchive(archive: Uint8Array<ArrayBuffer>, limit = Infinity) {
  if (getUnpackedSize(archive) > limit) throw new Error(`The archive holds more than ${limit} bytes`)
  const files: [path: string, content: Uint8Array<ArrayBuffer>][] = []
  for (const [name, content] of Object.entries(unzipSync(archive))) {
    const path = toSafePath(name)
    if (path === undefined) throw new Error(`The archive would write outside its folder: ${name}`)
    if (path && !name.endsWith('/')) files.push([path, content as Uint8Array<ArrayBuffer>])
  }
  return files
}
