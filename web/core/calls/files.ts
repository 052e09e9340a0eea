import type { encodedPicture } from '../records/picture'
import { write } from '../request/calls'
import { fillPath } from '../request/path'
import type { RecordOf } from '../request/shape'
import { request } from '../services'
import type { Id } from '../wire'

/** Timeout for uploads in milliseconds. Sending a photo over a weak connection takes longer than other requests. */
const timeout = 60_000

export const uploadBase64Image = write<RecordOf<typeof encodedPicture>, { filepath: string }>('POST /file/{merchantId}/base64Upload/', {
  timeout,
})

export interface PictureFile {
  /** Id of the shop. `undefined` for head office. */
  shopId?: Id
  /** The kind of record that the picture belongs to, such as "CUSTOMER". */
  module: string
  /** Upload address for customers, who have no account. No token is sent to it. */
  address?: string
  signal?: AbortSignal
}

/**
 * Uploads a picture as a file. Resolves with the server's reply, also if the server refuses. After a success, the reply's content is a list
 * with the picture's path.
 */
export function uploadImageFile(picture: Blob, { shopId, module, address, signal }: PictureFile) {
  const data = new FormData()
  data.append('shopId', String(shopId ?? 0))
  data.append('module', module)
  data.append('files', picture, `picture.${picture.type.split('/')[1]}`)
  const url = address ?? '/file/{merchantId}/uploads?isSecCheck=N'
  const shared = address ? { not_token: true, userMerchantId: 'shared' } : {}
  return request<string[]>({ ...shared, url, method: 'POST', data, timeout, signal })
}

/** Returns the upload address for pictures in a form that a customer has opened by scanning a code. */
export const sharedPictures = (merchantId: Id) => fillPath('/file/:merchantId/mp_uploads', () => merchantId)
