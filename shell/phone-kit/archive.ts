import { unzipSync } from 'fflate'

/** An entry's path below the folder it unpacks into; none for a name that would lead out of it. */
function inside(name: string) {
  const parts = name.split('/').filter(part => part && part !== '.')
  const leaves = /^[/\\]|\\|^\w:|\0/.test(name) || parts.includes('..')
  return leaves ? undefined : parts.join('/')
}

/** The files of a zip archive by their paths. Throws for a damaged archive and for one that would write outside its folder. */
export function readArchive(archive: Uint8Array<ArrayBuffer>) {
  const files: [path: string, content: Uint8Array<ArrayBuffer>][] = []
  for (const [name, content] of Object.entries(unzipSync(archive))) {
    const path = inside(name)
    if (path === undefined) throw new Error(`The archive would write outside its folder: ${name}`)
    if (path && !name.endsWith('/')) files.push([path, content as Uint8Array<ArrayBuffer>])
  }
  return files
}
