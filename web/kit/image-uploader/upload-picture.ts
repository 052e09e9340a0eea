import { uploadBase64Image, uploadImageFiles } from '@/core/calls/files'
import type { Id } from '@/core/wire'
import type { ChosenPicture } from './choose-picture'

interface Owner {
  /** What the picture belongs to: "customer", "user". */
  module: string
  shopId: Id
  /** Where pictures of people without an account go. */
  address?: string
  signal?: AbortSignal
}

/** The picture in a base64 text, or in a data address. */
function toFile(text: string) {
  const [, type = 'image/jpeg', data = text] = /^data:([^;,]+)[^,]*,(.*)$/s.exec(text) ?? []
  return new Blob([Uint8Array.from(atob(data), sign => sign.charCodeAt(0))], { type })
}

/** Keeps a picture on the server and answers with its path. Whatever it fails with, `failureText` has words for it. */
export async function uploadPicture(chosen: ChosenPicture, { module, shopId, address, signal }: Owner) {
  // Without an account only files are taken.
  const picture = address && typeof chosen === 'string' ? toFile(chosen) : chosen
  if (typeof picture !== 'string') {
    const reply = await uploadImageFiles(picture, { shopId, module: module.toUpperCase(), address, signal })
    if (reply.code !== 'SUCCESS' || !reply.content?.[0]) throw reply
    return reply.content[0]
  }
  const base64Img = picture.startsWith('data:') ? picture : `data:image/jpeg;base64,${picture}`
  const reply = await uploadBase64Image({ base64Img, module, ...(shopId && { shopId }) })
  if (reply.code !== 'SUCCESS' || !reply.success || !reply.content?.filepath) throw reply
  return reply.content.filepath
}
