import type { getMerchantInfo } from '@/account/calls/merchant'
import type { countAdvert, getAdverts } from '@/dashboard/calls/platform'
import type { Routes } from '../api'
import { ok } from '../replies'

export const merchantRoutes: Routes = ({ forStaff }, { platform }) => {
  forStaff<typeof getAdverts>('GET /merchant/platform_admin/advert', () =>
    ok({ advertList: platform.adverts, employee: { qrcode: 'site/manager.svg' } }),
  )
  forStaff<typeof countAdvert>('PUT /merchant/platform_admin/advert/:id', () => ok())

  forStaff<typeof getMerchantInfo>('GET /merchant/{merchantId}', ({ salon }) =>
    ok({
      id: salon.id,
      name: salon.name,
      brandName: salon.name,
      adminWorker: { empName: '客服小语', qrCode: 'site/manager.svg' },
    }),
  )
}
