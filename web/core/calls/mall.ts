import { read, write } from '../request/calls'
import type { Id } from '../wire'

/** A short link to a web page. */
export const createShortUrl = write<{ url: string }, string>('POST /mall/{merchantId}/short_url')
/** A link that opens the merchant's mini program. */
export const createMpUrlScheme = write<{ h5Url: string; path?: string; query?: string }, string>(
  'POST /mall/{merchantId}/mp_url_scheme',
)
export const getMallQrCode = read('GET /mall/{merchantId}/qr_code')

/** What a mini-program code says; `scanResult` holds its kind and values, joined by "@". */
export interface MpQrCode {
  scanResult?: string
  pagePath?: string
  query?: string
}

const mpQrCode = read<{ code: string; merchantId: Id }, MpQrCode>('GET /mall/:merchantId/mp_qr_code/:code', {
  sends: () => ({}),
  not_token: true,
  mutex: true,
  mutexTime: 1000,
})

/** Codes can be of any merchant, and are read before anybody has signed in. */
export const getMpQrCode = (code: string, merchantId: Id) => mpQrCode({ code, merchantId })
