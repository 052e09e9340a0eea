import { list, number, shape, text } from '../request/shape'
import type { Id } from '../wire'

/** An advert that is shown over home after the start. */
export interface Advert {
  id: Id
  name?: string
  /** Only the first picture is shown. */
  images?: string[]
  /** Untrusted HTML. */
  content?: string
  /** After this time the advert closes by itself; otherwise never. */
  closeSeconds?: number
  /** What a tap opens: a web page, or "QR_CODE" for the contact's code. */
  click?: string
  /** Days without the advert after it was shown; otherwise it is shown at every start. */
  skipDays?: number
}
const advert = shape<Advert>({ id: number }, {
  name: text, images: list(text), content: text, closeSeconds: number, click: text, skipDays: number,
})

export interface Adverts {
  advertList: Advert[]
  /** The contact for questions; `qrcode` is the picture of their WeChat code. */
  employee?: { qrcode?: string }
}
export const adverts = shape<Adverts>({ advertList: list(advert) }, { employee: shape({}, { qrcode: text }) })
