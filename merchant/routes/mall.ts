import type { Routes } from '../api'
import { ok, Refusal } from '../replies'

/** What customers reach without an account. */
export const mallRoutes: Routes = ({ forAnyone }, { sharedForms }) => {
  // A code can be of any merchant.
  forAnyone('GET /mall/{merchantId}/mp_qr_code/:code', ({ params }) => {
    const form = sharedForms.lookUp(params.code)
    if (!form) throw new Refusal('NOT_FOUND', '二维码已失效')
    return ok(form)
  })
}
