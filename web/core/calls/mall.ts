import type { longUrl, miniProgramPage } from '../records/links'
import { sharedProfile, type SharedProfile } from '../records/profile'
import { read, write } from '../request/calls'
import { optional, orNull, shape, text, type RecordOf } from '../request/shape'
import type { Id } from '../wire'
import { nothing } from './convert'

export const createShortUrl = write<RecordOf<typeof longUrl>, string>('POST /mall/{merchantId}/short_url')
/** Creates a link that opens the merchant's mini program. */
export const createMpUrlScheme = write<RecordOf<typeof miniProgramPage>, string>('POST /mall/{merchantId}/mp_url_scheme')

interface SharedFormQuery {
  code: string
  merchantId: Id
  /**
   * Sent although the request changes nothing, because the reply tells whether the server recognises repeated requests. Customers don't
   * sign in, so no earlier reply has told this.
   */
  requestId: string
}
/** Loads the form that a customer has opened by scanning a code, or `null` if the code has expired. */
export const getSharedForm = read<SharedFormQuery, SharedProfile | null>('GET /mall/:merchantId/mp_qr_code/:code', {
  returns: orNull(sharedProfile),
  sends: ({ requestId }) => ({ requestId }),
  not_token: true,
  mutex: true,
  mutexTime: 1000,
})

/** Returns the content of a scanned mini-program code, such as "attend@11@1741485900000". */
export const getMiniProgramCode = read<{ code: string; merchantId: Id }, { scanResult?: string } | null>(
  'GET /mall/:merchantId/mp_qr_code/:code',
  { returns: orNull(shape({ scanResult: optional(text) })), sends: nothing, not_token: true },
)
