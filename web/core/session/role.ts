import { isAdviser } from '../metadata/roles'
import type { AccountMerchant, LoginContent, UserPickerEntry } from '../records/sign-in'
import type { ManagerRole, SignedInUser, UserLevel } from '../records/staff'
import type { Id, Reply } from '../wire'

interface Employment {
  shopId?: Id
  levels?: UserLevel[] | null
}

/**
 * Returns the role of an employee. Employees without a shop belong to head office, and those without a position are shop owners. Employees
 * with several positions have the chosen position, or are advisers if none is chosen.
 */
export function determineRole({ shopId, levels }: Employment, chosen?: ManagerRole): ManagerRole {
  if (!shopId) return 'MERCHANT'
  const positions = (levels ?? []).map(level => level.positionNo)
  if (!positions.length) return 'SHOP'
  return positions.find(position => position === chosen) ?? positions.find(position => isAdviser(position)) ?? positions[0]!
}

/** Returns the user's position, or `undefined` for head office and shop owners. */
export const positionOf = ({ levels, managerRole }: SignedInUser) =>
  levels?.find(({ positionNo }) => positionNo === managerRole)?.positionNo

export function toSignedInUser(content: LoginContent, chosen?: ManagerRole): SignedInUser {
  const { jwt: _tokens, authority: _permissions, id, userId, userName, userNo, ...rest } = content
  return {
    ...rest,
    accountId: id,
    id: userId,
    name: userName,
    ...(userNo && { no: userNo }),
    managerRole: determineRole(content, chosen),
  }
}

export const isSuccessfulLogin = (reply: Reply<LoginContent | null> | undefined): reply is Reply<LoginContent> =>
  reply?.code === 'SUCCESS' && !!reply.content?.jwt?.access_token

/**
 * Returns the roles with which an account can sign in at a merchant: one for each position of an employee, and one for each employee
 * without a position.
 */
export function rolesAtMerchant({ merchantId, merchantName, users }: AccountMerchant): UserPickerEntry[] {
  return (users ?? []).flatMap(user => {
    const whole = { ...user, merchantId, merchantName }
    if (!user.userLevels?.length) return whole
    return user.userLevels.map(({ name, no, departmentNo, positionNo }) => ({
      ...whole,
      levelName: name,
      levelNo: no,
      departmentNo,
      positionNo,
    }))
  })
}
