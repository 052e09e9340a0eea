import { write } from '../request/calls'

/** A picture to keep; `filepath` is what records then hold, and what `toImageUrl` makes an address of. */
export const uploadBase64Image = write<object, { filepath: string }>('POST /file/{merchantId}/base64Upload/')
export const postBase64Image = write<object, { filepath: string }>('POST /file/{merchantId}/base64Upload')
