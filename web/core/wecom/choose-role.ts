import type { LastLoginInfo, UserPickerEntry } from '../records/sign-in'
import type { PositionNo, UserLevel } from '../records/staff'
import type { Id, YesNo } from '../wire'

export interface WecomRole {
  user: { id: Id; name?: string; mobile?: string; departmentNo?: string; levels?: UserLevel[] }
  positionNo?: PositionNo
  shopId?: Id
  shopName?: string
  merchantId?: Id
  /** "Y" for the role that is linked to the WeCom user. */
  isBindWeUser?: YesNo
}

export function toPickerEntry({ user, positionNo, shopId, shopName, merchantId }: WecomRole): UserPickerEntry {
  const level = user.levels?.filter(each => each.positionNo === positionNo && each.departmentNo === user.departmentNo).at(-1)
  return {
    userId: user.id,
    userName: user.name ?? '',
    mobile: user.mobile,
    departmentNo: user.departmentNo,
    levelName: level?.name,
    levelNo: level?.no,
    shopName,
    shopId,
    merchantId,
    positionNo,
    userLevels: user.levels ?? [],
  }
}

/**
 * Returns the role for signing in: the role that the user chose last or, if the user has never chosen, the role that is linked to the WeCom
 * user. Returns the first role if the last choice no longer exists. If no role is linked, also returns the first role, even if the user
 * chose another one last.
 */
export function chooseWecomRole(roles: WecomRole[], last: LastLoginInfo): UserPickerEntry {
  const entries = roles.map(toPickerEntry)
  const bound = entries.filter((_, position) => roles[position]!.isBindWeUser === 'Y').at(-1)
  if (!bound) return entries[0]!
  const same = entries.filter(({ userId, positionNo }) => userId === last.userId && positionNo === last.positionNo).at(-1)
  return same ?? (Object.keys(last).length ? entries[0]! : bound)
}
