import { adverts, type Adverts } from '../records/advert'
import { read, write } from '@/core/request/calls'
import { id, optional, orNull, shape, text, time } from '@/core/request/shape'
import type { EpochMs, Id } from '@/core/wire'

export const getAdverts = read<{ type: 'CRM' | 'APP'; account?: string; shopId?: Id }, Adverts | null>(
  'GET /merchant/platform_admin/advert',
  { returns: orNull(adverts) },
)
export const countAdvert = write<{ id: Id; type: 'TIMES_ADD' | 'CLICK_TIMES_ADD' }>('PUT /merchant/platform_admin/advert/:id?type=:type')

export interface ReleasedVersion {
  id?: Id
  versionNo?: string
  releaseTime?: EpochMs
}
export const checkSystemVersion = read<{ isTips?: 'Y' }, ReleasedVersion | null>('GET /merchant/platform_admin/version_check', {
  returns: orNull(shape({ id: optional(id), versionNo: optional(text), releaseTime: optional(time) })),
  sends: query => ({ clientType: 'MINIPROGRAM', currentVersion: __BUILD_VERSION__, ...query }),
  not_managerRole: true,
})
