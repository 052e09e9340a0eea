import { optional, shape, text } from '../request/shape'

export const longUrl = shape({ url: text })

/** A page of the merchant's mini program, for which a link is created. */
export const miniProgramPage = shape({ h5Url: text, path: optional(text), query: optional(text) })
