import { list, number, shape, text } from '../request/shape'
import type { Id, ImagePath, UntrustedHtml } from '../wire'

export interface Advert {
  id: Id
  name?: string
  /** Pictures of the advert. Only the first one is shown. */
  images?: ImagePath[]
  content?: UntrustedHtml
  closeSeconds?: number
  /** The address that a tap on the advert opens, or "QR_CODE" to show `employee.qrcode`. */
  click?: string
  /** Days to wait before the advert is shown again. If it is missing, the advert appears at every start of the app. */
  skipDays?: number
}
const advert = shape<Advert>({ id: number }, {
  name: text, images: list(text), content: text, closeSeconds: number, click: text, skipDays: number,
})

export interface Adverts {
  advertList: Advert[]
  /** The contact for questions about the adverts. `qrcode` is a picture of the contact's WeChat code. */
  employee?: { qrcode?: string }
}
export const adverts = shape<Adverts>({ advertList: list(advert) }, { employee: shape({}, { qrcode: text }) })
