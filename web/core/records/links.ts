import { optional, shape, text } from '../request/shape'

export const longUrl = shape({ url: text })

export const miniProgramPage = shape({ h5Url: text, path: optional(text), query: optional(text) })
