import { readArchive } from './archive'
import type { Files } from './phone'

type Bytes = Uint8Array<ArrayBuffer>

/** Stores file contents by absolute path. A path that ends in "/" is an empty directory. */
export interface FileStore {
  get(path: string): Promise<Bytes | undefined>
  /** Returns all paths that begin with `start`, sorted. */
  paths(start: string): Promise<string[]>
  /** Writes and removes files atomically: after a crash, all of these changes are there or none. */
  change(written: [path: string, content: Bytes][], removed?: string[]): Promise<void>
}

const areas = {
  _www: '/app/www',
  _doc: '/app/doc',
  _downloads: '/public/downloads',
  _documents: '/public/documents',
}

const types: Record<string, string> = {
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  webp: 'image/webp',
  mp4: 'video/mp4',
  webm: 'video/webm',
  mp3: 'audio/mpeg',
  wav: 'audio/wav',
}

export const getMediaType = (path: string) => types[path.split('.').pop()!.toLowerCase()] ?? 'application/octet-stream'

/** Converts a path such as "_doc/a.png" or "file:///app/doc/a.png" to "/app/doc/a.png". */
function toAbsolute(path: string) {
  const bare = path.replace(/^file:\/\//, '')
  const [area] = bare.split('/', 1)
  const root = areas[area as keyof typeof areas]
  const full = root ? root + bare.slice(area!.length) : bare
  const parts: string[] = []
  for (const part of full.split('/')) {
    if (part === '..') parts.pop()
    else if (part && part !== '.') parts.push(part)
  }
  return '/' + parts.join('/')
}

function toKitPath(path: string) {
  const absolute = path.replace(/^file:\/\//, '')
  for (const [area, root] of Object.entries(areas)) {
    if (absolute === root || absolute.startsWith(root + '/')) return area + absolute.slice(root.length)
  }
  return path
}

export function createFiles(store: FileStore): Files {
  /**
   * Returns the absolute path of a file or, for a directory, the paths of all files below it. Directories that were created with
   * `makeDirectory` are included, with a slash at the end.
   */
  const listTree = async (path: string) => {
    const root = toAbsolute(path)
    const paths = await store.paths(root + '/')
    return (await store.get(root)) ? [root, ...paths] : paths
  }

  async function readBytes(path: string) {
    const content = await store.get(toAbsolute(path))
    if (!content) throw Object.assign(new Error(`There is no file ${path}`), { code: 14 })
    return content
  }

  /** Reads the files at `from`. Returns the content of each and the path that its copy at `to` gets. */
  async function readCopies(from: string, to: string): Promise<[path: string, content: Bytes][]> {
    const paths = await listTree(from)
    if (!paths.length) throw Object.assign(new Error(`There is nothing at ${from}`), { code: 14 })
    const target = toAbsolute(to)
    const start = toAbsolute(from).length
    return Promise.all(paths.map(async path => [target + path.slice(start), (await store.get(path))!] as [string, Bytes]))
  }

  return {
    toAbsolute,
    toKitPath,
    readBytes,
    exists: async path => (await listTree(path)).length > 0,
    readText: async path => new TextDecoder().decode(await readBytes(path)),
    async readDataUrl(path) {
      const content = await readBytes(path)
      let text = ''
      for (let start = 0; start < content.length; start += 0x8000) {
        text += String.fromCharCode(...content.subarray(start, start + 0x8000))
      }
      return `data:${getMediaType(path)};base64,${btoa(text)}`
    },
    write(path, content) {
      const bytes = typeof content === 'string' ? new TextEncoder().encode(content) : content
      return store.change([[toAbsolute(path), bytes]])
    },
    async list(directory) {
      const root = toAbsolute(directory) + '/'
      const found = new Map<string, boolean>()
      for (const path of await store.paths(root)) {
        const [name, ...rest] = path.slice(root.length).split('/')
        if (name) found.set(name, rest.length > 0)
      }
      return [...found].map(([name, isDirectory]) => ({ name, isDirectory }))
    },
    makeDirectory: path => store.change([[toAbsolute(path) + '/', new Uint8Array()]]),
    async copy(from, to) {
      await store.change(await readCopies(from, to))
    },
    async move(from, to) {
      const moved = await readCopies(from, to)
      const targets = new Set(moved.map(([path]) => path))
      const removed = [...(await listTree(from)), ...(await listTree(to))].filter(path => !targets.has(path))
      await store.change(moved, removed)
    },
    async remove(path) {
      await store.change([], await listTree(path))
    },
    async unpack(archive, directory, limit) {
      const root = toAbsolute(directory)
      for (const [path, content] of readArchive(await readBytes(archive), limit)) {
        await store.change([[`${root}/${path}`, content]])
      }
    },
  }
}

/** Creates a file store for tests. */
export function createMemoryStore(): FileStore {
  const contents = new Map<string, Bytes>()
  return {
    get: async path => contents.get(path),
    paths: async start => [...contents.keys()].filter(path => path.startsWith(start)).sort(),
    async change(written, removed = []) {
      removed.forEach(path => contents.delete(path))
      written.forEach(([path, content]) => contents.set(path, content))
    },
  }
}
