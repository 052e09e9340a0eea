import { write } from '../request/calls'
import { fillPath } from '../request/path'
import { request } from '../services'
import type { Id } from '../wire'

/** A photo may take its time from a shop's basement. */
const patience = 60_000

/** A picture to keep; `filepath` is what records then hold, and what `toImageUrl` makes an address of. */
export const uploadBase64Image = write<{ base64Img: string; module?: string; shopId?: Id }, { filepath: string }>(
  'POST /file/{merchantId}/base64Upload/',
  { timeout: patience },
)

export interface PictureFile {
  shopId: Id
  /** What the picture belongs to, such as "CUSTOMER". */
  module: string
  /** An address for those who have no account: the picture goes there without a token. */
  address?: string
  signal?: AbortSignal
}

/** Sends a picture as a file; the answer's first entry is its path. */
export function uploadImageFiles(picture: Blob, { shopId, module, address, signal }: PictureFile) {
  const data = new FormData()
  data.append('shopId', String(shopId))
  data.append('module', module)
  data.append('files', picture, `picture.${picture.type.split('/')[1]}`)
  const url = address ?? '/file/{merchantId}/uploads?isSecCheck=N'
  const shared = address ? { not_token: true, userMerchantId: 'shared' } : {}
  return request<string[]>({ ...shared, url, method: 'POST', data, timeout: patience, signal })
}

/** Where pictures go that a customer adds to the form she has opened by its code. */
export const sharedPictures = (merchantId: Id) => fillPath('/file/:merchantId/mp_uploads', () => merchantId)
