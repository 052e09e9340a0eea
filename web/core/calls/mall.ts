import { sharedProfile, type SharedProfile } from '../records/profile'
import { read, write } from '../request/calls'
import { orNull, shape, text } from '../request/shape'
import type { Id } from '../wire'

/** Creates a short link to a web page. */
export const createShortUrl = write<{ url: string }, string>('POST /mall/{merchantId}/short_url')
/** Creates a link that opens the merchant's mini program. */
export const createMpUrlScheme = write<{ h5Url: string; path?: string; query?: string }, string>(
  'POST /mall/{merchantId}/mp_url_scheme',
)

/**
 * The form that a mini-program code opens for a customer; `null` if the code is no longer valid. Codes can belong to any
 * merchant, and customers aren't signed in.
 */
export const getSharedForm = read<{ code: string; merchantId: Id }, SharedProfile | null>('GET /mall/:merchantId/mp_qr_code/:code', {
  returns: orNull(sharedProfile),
  sends: () => ({}),
  not_token: true,
  mutex: true,
  mutexTime: 1000,
})

/** What a scanned mini-program code says, such as "attend@11@1741485900000". Codes can belong to any merchant. */
export const getMiniProgramCode = read<{ code: string; merchantId: Id }, { scanResult?: string } | null>(
  'GET /mall/:merchantId/mp_qr_code/:code',
  { returns: orNull(shape<{ scanResult?: string }>({}, { scanResult: text })), sends: () => ({}), not_token: true },
)
