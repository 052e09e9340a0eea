import { readdirSync, readFileSync } from 'node:fs'
import { delimiter, extname, join, relative, sep } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import type { FastifyReply, FastifyRequest } from 'fastify'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.wav': 'audio/wav',
  '.webm': 'video/webm',
}
const isText = (type: string) => /^text|json|svg/.test(type)

/** Whether a file name contains a hash of the file's content. Browsers can cache such files forever. */
const isHashed = (path: string) => /^assets\/.+-[\w-]{8}\.\w+$/.test(path)

/** Sends a file, or the part that the request's `range` header names. Without such parts, Safari doesn't play sounds and videos. */
function sendBytes(bytes: Buffer, { headers }: FastifyRequest, reply: FastifyReply) {
  reply.header('accept-ranges', 'bytes')
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(headers.range ?? '') ?? []
  if (!first) return reply.send(bytes)
  const part = bytes.subarray(Number(first), last ? Number(last) + 1 : undefined)
  if (!part.length) return reply.code(416).header('content-range', `bytes */${bytes.length}`).send()
  const range = `${first}-${Number(first) + part.length - 1}`
  return reply.code(206).header('content-range', `bytes ${range}/${bytes.length}`).send(part)
}

const compressors = { br: promisify(brotliCompress), gzip: promisify(gzip) } as const

export interface WebFiles {
  page: () => string | Promise<string>
  has: (path: string) => boolean
  send: (path: string, request: FastifyRequest, reply: FastifyReply) => Promise<unknown>
}

/**
 * Returns the files of one or several folders, whose paths are joined as in PATH. They are read into memory now, so later changes have
 * no effect.
 */
export function openWebFiles(roots: string): WebFiles {
  const files = new Map<string, Buffer>()
  for (const root of roots.split(delimiter)) {
    for (const entry of readdirSync(root, { recursive: true, withFileTypes: true })) {
      if (!entry.isFile()) continue
      const file = join(entry.parentPath, entry.name)
      files.set(relative(root, file).replaceAll(sep, '/'), readFileSync(file))
    }
  }
  const compressed = new Map<string, Promise<Buffer>>()

  function compress(path: string, encoding: keyof typeof compressors, bytes: Buffer): Promise<Buffer> {
    const key = `${encoding} ${path}`
    if (!compressed.has(key)) compressed.set(key, compressors[encoding](bytes))
    return compressed.get(key)!
  }

  return {
    page: () => files.get('index.html')?.toString() ?? '',
    has: (path: string) => files.has(path),

    async send(path, request, reply) {
      const bytes = files.get(path)
      if (!bytes) return reply.callNotFound()
      const type = types[extname(path)] ?? 'application/octet-stream'
      reply.type(type).header('cache-control', isHashed(path) ? 'public, max-age=31536000, immutable' : 'no-cache')
      if (!isText(type)) return sendBytes(bytes, request, reply)

      const accepted = String(request.headers['accept-encoding'])
      const encoding = accepted.includes('br') ? 'br' : accepted.includes('gzip') ? 'gzip' : undefined
      reply.header('vary', 'accept-encoding')
      if (encoding) reply.header('content-encoding', encoding)
      return reply.send(encoding ? await compress(path, encoding, bytes) : bytes)
    },
  }
}

/**
 * Returns files that are loaded from the development server at each request. `has` is `true` for every path, because only the development
 * server knows which files exist.
 */
export function proxyWebFiles(url: string): WebFiles {
  return {
    page: async () => (await fetch(url)).text(),
    has: () => true,
    async send(_path, request, reply) {
      const response = await fetch(new URL(request.url.replace(/^\/app\//, '/'), url), {
        headers: { accept: request.headers.accept ?? '*/*' },
      })
      const type = response.headers.get('content-type') ?? 'application/octet-stream'
      return reply
        .code(response.status)
        .type(type)
        .header('cache-control', 'no-cache')
        .send(Buffer.from(await response.arrayBuffer()))
    },
  }
}
