import { read } from '../request/calls'
import { list, number, shape, text, time } from '../request/shape'
import { request } from '../services'
import type { EpochMs, Id, Paging, UntrustedHtml } from '../wire'
import { nothing } from './convert'
import { fetchMerchantInfo } from './signed-in'

/** Loads the record of the current merchant. `metadata.getMerchant` calls this and stores the record. */
export const getMerchantInfo = (query?: object) => fetchMerchantInfo(request, query)

export interface SystemVersionNote {
  id: Id
  versionNo?: string
  releaseTime?: EpochMs
  releaseContent?: UntrustedHtml
  releaseUrl?: string
}
const versionNote = shape<SystemVersionNote>({ id: number }, {
  versionNo: text, releaseTime: time, releaseContent: text, releaseUrl: text,
})

export const getSystemVersionHistory = read<Paging, SystemVersionNote[]>(
  'GET /merchant/platform_admin/system_version_history',
  { returns: list(versionNote), not_managerRole: true },
)
export const getSystemVersionDetail = read<{ id: Id }, SystemVersionNote>(
  'GET /merchant/platform_admin/{merchantId}/system_version_history/:id',
  { returns: versionNote, sends: nothing },
)
