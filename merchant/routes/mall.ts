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

  // The code either stands for a text that employees scan, or opens a shared form of this merchant.
  forAnyone('GET /mall/{merchantId}/mp_qr_code/:code', ({ params, request }) => {
    const scanResult = codes.lookUp(params.code!)
    if (scanResult) return ok({ scanResult })
    const form = sharedForms.open(params.code!, clientOf(request))
    if (!form) throw new Refusal('NOT_FOUND', '二维码已失效')
    return ok(form)
  })
}
