import { upTo } from '../request/body'
import { id, optional, shape, text } from '../request/shape'

/** Longest text of a picture: 10 MB, which the encoding as base64 makes a third larger. */
const longestPicture = 14 * 1024 * 1024

/** A picture as base64 text, with or without the prefix "data:…". */
export const base64Picture = upTo(longestPicture, text)

export const encodedPicture = shape({ base64Img: base64Picture, module: optional(text), shopId: optional(id) })
