import { randomUUID } from 'node:crypto'
import type { FastifyInstance } from 'fastify'
import type { Id } from '@/core/wire'
import { Refusal } from './replies'

export const largestPicture = 10 * 1024 * 1024
/** Largest total size, in bytes, of the pictures that are kept for one employee or customer. */
const sizePerPerson = 100 * 1024 * 1024

/** First bytes of the allowed file types. The type is read from the file, because the client may send a wrong type. */
const kinds: [extension: string, type: string, begins: RegExp][] = [
  ['jpg', 'image/jpeg', /^\xff\xd8\xff/],
  ['png', 'image/png', /^\x89PNG\r\n\x1a\n/],
  ['gif', 'image/gif', /^GIF8[79]a/],
  ['webp', 'image/webp', /^RIFF.{4}WEBP/s],
]

export type Uploader = { userId: Id } | { customerId: Id }

export type Uploads = ReturnType<typeof createUploadStore>

/** Creates a store that keeps uploaded pictures in memory. If a person uploads too many, the oldest ones are deleted. */
export function createUploadStore() {
  const pictures = new Map<string, { type: string; bytes: Buffer }>()
  /** Paths of the pictures that each person has uploaded, the oldest first. */
  const pathsOf = new Map<string, string[]>()

  function removeOldest(paths: string[]) {
    let size = paths.reduce((sum, path) => sum + pictures.get(path)!.bytes.length, 0)
    while (size > sizePerPerson) {
      const oldest = paths.shift()!
      size -= pictures.get(oldest)!.bytes.length
      pictures.delete(oldest)
    }
  }

  return {
    keep(bytes: Buffer, merchantId: Id, uploader: Uploader): string {
      const start = bytes.toString('latin1', 0, 16)
      const kind = kinds.find(([, , begins]) => begins.test(start))
      if (!kind) throw new Refusal('INVALID_PARAMS', '仅支持上传图片')
      if (bytes.length > largestPicture) throw new Refusal('INVALID_PARAMS', '图片太大，请换一张')
      const [extension, type] = kind
      const path = `upload/${merchantId}/${randomUUID()}.${extension}`
      pictures.set(path, { type, bytes })
      const person = `${merchantId} ${Object.entries(uploader).join()}`
      const paths = [...(pathsOf.get(person) ?? []), path]
      pathsOf.set(person, paths)
      removeOldest(paths)
      return path
    },
    find: (path: string) => pictures.get(path),
  }
}

export function addPictureEndpoint(app: FastifyInstance, uploads: Uploads) {
  app.get<{ Params: { '*': string } }>('/upload/*', ({ params }, reply) => {
    const picture = uploads.find(`upload/${params['*']}`)
    if (!picture) return reply.callNotFound()
    const headers = { 'cache-control': 'public, max-age=31536000, immutable', 'x-content-type-options': 'nosniff' }
    return reply.type(picture.type).headers(headers).send(picture.bytes)
  })
}
