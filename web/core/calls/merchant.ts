import { read, write } from '../request/calls'
import { request } from '../services'
import type { EpochMs, Id } from '../wire'
import { nothing } from './convert'
import { fetchMerchantInfo } from './signed-in'

/** The record of the current merchant; `metadata.getMerchant` keeps it. */
export const getMerchantInfo = (query?: object) => fetchMerchantInfo(request, query)
/** The merchant as a group-buying platform knows it. */
export const getDoymetMerchant = read<void>('GET /merchant/{merchantId}/doymet_merchant')

/** Whether there is a newer version of the system than this build. */
export const checkSystemVersion = read('GET /merchant/platform_admin/version_check', {
  not_managerRole: true,
  sends: query => ({ clientType: 'MINIPROGRAM', currentVersion: __BUILD_VERSION__, ...query }),
})

/** What a version of the system has brought. */
export interface SystemVersionNote {
  id: Id
  versionNo?: string
  releaseTime?: EpochMs
  /** HTML, not to be trusted. */
  releaseContent?: string
  /** A web page that tells more. */
  releaseUrl?: string
}

export const getSystemVersionHistory = read<{ pageNum: number; pageSize: number }, SystemVersionNote[]>(
  'GET /merchant/platform_admin/system_version_history',
  { not_managerRole: true },
)
export const getSystemVersionDetail = read<{ id: Id }, SystemVersionNote>(
  'GET /merchant/platform_admin/{merchantId}/system_version_history/:id',
  { sends: nothing },
)
/** Moves the merchant to the newest version. */
export const upgradeSystemVersion = write<void>('GET /merchant/platform_admin/{merchantId}/level_up', {
  sends: () => ({ clientType: 'MINIPROGRAM' }),
})

export const getAdverts = read('GET /merchant/platform_admin/advert')
export const updateAdvert = write<{ id: Id; type: string }>('PUT /merchant/platform_admin/advert/:id?type=:type')
