import { unzipSync } from 'fflate'

/** An entry's path below the folder it unpacks into; none for a name that would lead out of it. */
function inside(name: string) {
  const parts = name.split('/').filter(part => part && part !== '.')
  const leaves = /^[/\\]|\\|^\w:|\0/.test(name) || parts.includes('..')
  return leaves ? undefined : parts.join('/')
}

/** How many bytes the files in an archive are going to take. */
function unpackedSize(archive: Uint8Array) {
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
 * The files of a zip archive by their paths. Throws for a damaged archive, for one that would write outside its folder,
 * and for one that holds more bytes than the limit.
 */
export function readArchive(archive: Uint8Array<ArrayBuffer>, limit = Infinity) {
  if (unpackedSize(archive) > limit) throw new Error(`The archive holds more than ${limit} bytes`)
  const files: [path: string, content: Uint8Array<ArrayBuffer>][] = []
  for (const [name, content] of Object.entries(unzipSync(archive))) {
    const path = inside(name)
    if (path === undefined) throw new Error(`The archive would write outside its folder: ${name}`)
    if (path && !name.endsWith('/')) files.push([path, content as Uint8Array<ArrayBuffer>])
  }
  return files
}
