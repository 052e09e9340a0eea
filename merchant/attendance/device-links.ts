import type { Id } from '@/core/wire'
import type { StaffCall } from '../api'
import { found, ok, Refusal } from '../replies'
import { managesShop } from '../appointments/booking-permissions'
import { perSalon } from '../salon/salon'
import { seesShop } from '../sign-in/roles'
import type { Session } from '../sign-in/sessions'

/** Push token of the phone with which each employee checks in. */
export const linkedPhonesOf = perSalon(() => new Map<Id, string>())

type Caller = Pick<StaffCall, 'salon' | 'me' | 'role' | 'session'>
type Change = Caller & Pick<StaffCall, 'announceChange'>

export function refuseOtherDevice({ salon, me, session }: Caller) {
  if (session.isFromWecom) return
  const linked = linkedPhonesOf(salon).get(me.id)
  if (!linked) throw new Refusal('NO_BIND_SN', '当前账号还没有绑定打卡设备')
  if (linked !== session.device) throw new Refusal('OTHER_DEVICE', '您的账号已绑定其他打卡设备，请联系店长解绑')
}

/** Stores the new push token of a session's phone. If the phone is linked for checking in, it stays linked. */
export function changePushToken(session: Session, token: string) {
  const links = linkedPhonesOf(session.salon)
  if (links.get(session.staff.id) === session.device) links.set(session.staff.id, token)
  session.device = token
}

export function linkPhone({ salon, me, session, announceChange }: Change, userId: Id) {
  const links = linkedPhonesOf(salon)
  if (userId !== me.id) throw new Refusal('AUTHORITY_FAIL', '只能绑定自己的账号')
  const linked = links.get(me.id)
  if (linked && linked !== session.device) throw new Refusal('OTHER_DEVICE', '您的账号已绑定其他打卡设备，请联系店长解绑')
  links.set(me.id, session.device)
  announceChange('ATTENDANCE', me.shopId)
  return ok(null, { message: '成功' })
}

export function unlinkPhone(call: Change, userId: Id) {
  const { salon, me, role } = call
  const employee = found(salon.staff.get(userId))
  const mayUnlink = managesShop(call) && seesShop(me, employee.shopId) && (role === 'SHOP' || me.initRoleCode === 'ROOT')
  if (!mayUnlink) throw new Refusal('AUTHORITY_FAIL', '您没有权限解绑该员工的打卡设备')
  linkedPhonesOf(salon).delete(userId)
  call.announceChange('ATTENDANCE', employee.shopId)
  return ok(null, { message: '成功' })
}
