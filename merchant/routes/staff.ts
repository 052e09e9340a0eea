import type { getStaffUser, getUserConfig, saveUserConfig, updateStaffUser } from '@/core/calls/staff'
import { employeeChange } from '@/core/records/staff'
import { savedDashboardConfig } from '@/core/records/user-config'
import type { Routes } from '../api'
import { linkedWechatOf } from '../invitations/payouts'
import { found, ok, Refusal } from '../replies'
import { seesShop } from '../sign-in/roles'

export const staffRoutes: Routes = ({ forStaff }) => {
  forStaff('GET /user/{merchantId}/ping', () => ok())

  forStaff<typeof getStaffUser>('GET /user/{merchantId}/user/:id', ({ salon, me, id }) =>
    ok({ ...found(salon.staff.get(id)), merchantId: salon.id, openId: id === me.id ? linkedWechatOf(salon).get(id) : undefined }),
  )

  forStaff<typeof updateStaffUser>('PATCH /user/{merchantId}/user/:id', employeeChange, ({ salon, me, role, id, body, announceChange }) => {
    const user = found(salon.staff.get(id))
    const isManager = (role === 'MERCHANT' || role === 'SHOP') && seesShop(me, user.shopId)
    if (user !== me && !isManager) throw new Refusal('AUTHORITY_FAIL', '您没有权限修改该员工')
    const { avatar = user.avatar, label = user.label, introduction = user.introduction } = body
    Object.assign(user, { avatar, label, introduction })
    salon.metadata.touch('user')
    announceChange('STAFF', user.shopId)
    return ok()
  })

  forStaff<typeof getUserConfig>('GET /user/{merchantId}/user_config', ({ salon, me }) => ok([salon.userConfigs.get(me.id) ?? []].flat()))

  forStaff<typeof saveUserConfig>('POST /user/{merchantId}/user_config/:id', savedDashboardConfig, ({ salon, me, body }) => {
    salon.userConfigs.set(me.id, { ...body, userId: me.id })
    return ok()
  })
}
