import { uploadBase64Image, uploadImageFile } from '@/core/calls/files'
import type { Id } from '@/core/wire'
import type { ChosenPicture } from './choose-picture'

interface Owner {
  module: string
  shopId?: Id
  address?: string
  signal?: AbortSignal
}

/** Converts a data URL, or the base64 text of a JPEG picture, to a file. */
function toFile(text: string) {
  const [, type = 'image/jpeg', data = text] = /^data:([^;,]+)[^,]*,(.*)$/s.exec(text) ?? []
  return new Blob([Uint8Array.from(atob(data), sign => sign.charCodeAt(0))], { type })
}

/**
 * Uploads a picture and returns its path on the server. If that fails, throws an error that `failureText` can turn into a message. `signal`
 * can't cancel the upload of a picture that is sent as base64 text.
 */
export async function uploadPicture(chosen: ChosenPicture, { module, shopId, address, signal }: Owner) {
  // The upload address for users without an account only accepts files.
  const picture = address && typeof chosen === 'string' ? toFile(chosen) : chosen
  if (typeof picture !== 'string') {
    const reply = await uploadImageFile(picture, { shopId, module: module.toUpperCase(), address, signal })
    if (reply.code !== 'SUCCESS' || !reply.content?.[0]) throw reply
    return reply.content[0]
  }
  const base64Img = picture.startsWith('data:') ? picture : `data:image/jpeg;base64,${picture}`
  const reply = await uploadBase64Image({ base64Img, module, ...(shopId && { shopId }) })
  if (reply.code !== 'SUCCESS' || !reply.success || !reply.content?.filepath) throw reply
  return reply.content.filepath
}
