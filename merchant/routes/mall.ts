import type { createMpUrlScheme, createShortUrl } from '@/core/calls/mall'
import { longUrl, miniProgramPage } from '@/core/records/links'
import type { Routes } from '../api'
import { clientOf } from '../http'
import { ok, Refusal } from '../replies'

export const mallRoutes: Routes = ({ forAnyone, forStaff }, { sharedForms, codes }) => {
  /** Returns a short address that looks like a real one. It can't be opened. */
  const shorten = (address: unknown) => `https://quorvia.invalid/s/${Buffer.from(String(address)).toString('base64url').slice(-8)}`
  forStaff<typeof createShortUrl>('POST /mall/{merchantId}/short_url', longUrl, ({ body }) => ok(shorten(body.url)))
  forStaff<typeof createMpUrlScheme>('POST /mall/{merchantId}/mp_url_scheme', miniProgramPage, ({ body }) =>
    ok(shorten(body.path ?? body.query)),
  )

  // Returns what a scanned code stands for: either a text, such as a code for checking in, or a form that an employee has shared.
  forAnyone('GET /mall/{merchantId}/mp_qr_code/:code', ({ params, request }) => {
    const scanResult = codes.lookUp(params.code!)
    if (scanResult) return ok({ scanResult })
    const form = sharedForms.open(params.code!, clientOf(request))
    if (!form) throw new Refusal('NOT_FOUND', '二维码已失效')
    return ok(form)
  })
}
