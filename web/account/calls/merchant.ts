import { read } from '@/core/request/calls'
import { id, list, optional, shape, text, time, type RecordOf } from '@/core/request/shape'
import { request } from '@/core/services'
import type { Id, Paging } from '@/core/wire'
import { nothing } from '@/core/calls/convert'
import { fetchMerchantInfo } from '@/core/calls/signed-in'

/** Loads the record of the current merchant. `metadata.getMerchant` returns the stored record instead. */
export const getMerchantInfo = (query?: object) => fetchMerchantInfo(request, query)

export interface SystemVersionNote extends RecordOf<typeof versionNote> {}
const versionNote = shape({
  id,
  versionNo: optional(text),
  releaseTime: optional(time),
  releaseContent: optional(text),
  releaseUrl: optional(text),
})

export const getSystemVersionHistory = read<Paging, SystemVersionNote[]>('GET /merchant/platform_admin/system_version_history', {
  returns: list(versionNote),
  not_managerRole: true,
})
export const getSystemVersionDetail = read<{ id: Id }, SystemVersionNote>(
  'GET /merchant/platform_admin/{merchantId}/system_version_history/:id',
  { returns: versionNote, sends: nothing },
)
