import type { Routes } from '../api'
import { ok, Refusal } from '../replies'
import { seesShop } from '../roles'
import type { Staff } from '../salon/records'

/** The staff of a merchant. */
export const userRoutes: Routes = ({ staff }) => {
  staff('GET /user/{merchantId}/ping', () => ok())

  staff('GET /user/{merchantId}/user/:id', ({ salon, params }) => {
    const user = salon.staff.get(Number(params.id))
    if (!user) throw new Refusal('NOT_FOUND', '员工不存在')
    return ok({ ...user, merchantId: salon.id })
  })

  staff<Staff>('PATCH /user/{merchantId}/user/:id', ({ salon, me, role, params, body }) => {
    const user = salon.staff.get(Number(params.id))
    const manages = (role === 'MERCHANT' || role === 'SHOP') && seesShop(me, user?.shopId)
    if (!user || (user !== me && !manages)) throw new Refusal('AUTHORITY_FAIL', '您没有权限修改该员工')
    const { avatar = user.avatar, label = user.label, introduction = user.introduction } = body
    Object.assign(user, { avatar, label, introduction })
    salon.metadata.touch('user')
    return ok()
  })
}
