import { id, list, number, optional, shape, text, type RecordOf } from '@/core/request/shape'

export interface Advert extends RecordOf<typeof advert> {}
const advert = shape({
  id,
  name: optional(text),
  /** Pictures of the advert. Only the first one is shown. */
  images: optional(list(text)),
  content: optional(text),
  closeSeconds: optional(number),
  /** Address of the page that a tap on the advert opens, or "QR_CODE" to show the WeChat code in `employee.qrcode`. */
  click: optional(text),
  /** Days to wait before the advert is shown again. If it is missing, the advert appears at every start of the app. */
  skipDays: optional(number),
})

export interface Adverts extends RecordOf<typeof adverts> {}
export const adverts = shape({
  advertList: list<Advert>(advert),
  /** Contact for questions about the adverts. `qrcode` is a picture of the contact's WeChat code. */
  employee: optional(shape({ qrcode: optional(text) })),
})
