import { upTo } from '../request/body'
import { id, optional, shape, text } from '../request/shape'

/** Maximum length of a picture as base64 text. Pictures can have 10 MB, and base64 makes them a third larger. */
const longestPicture = 14 * 1024 * 1024

/** A picture as base64 text, with or without the prefix "data:…". */
export const base64Picture = upTo(longestPicture, text)

export const encodedPicture = shape({ base64Img: base64Picture, module: optional(text), shopId: optional(id) })
