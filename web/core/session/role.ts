import { isAdviser } from '../metadata/roles'
import type { AccountMerchant, LoginContent, UserPickerEntry } from '../records/sign-in'
import type { ManagerRole, SignedInUser, UserLevel } from '../records/staff'
import type { Id, Reply } from '../wire'

interface Employment {
  shopId?: Id
  levels?: UserLevel[] | null
}

/** The role of an employee. With several positions it is the chosen one, or else adviser. */
export function determineRole({ shopId, levels }: Employment, chosen?: ManagerRole): ManagerRole {
  if (!shopId) return 'MERCHANT'
  const positions = (levels ?? []).map(level => level.positionNo)
  if (!positions.length) return 'SHOP'
  return positions.find(position => position === chosen) ?? positions.find(position => isAdviser(position)) ?? positions[0]!
}

/** The position that the user works in. Head office and shop owners have none. */
export const positionOf = ({ levels, managerRole }: SignedInUser) =>
  levels?.find(({ positionNo }) => positionNo === managerRole)?.positionNo

/** Converts the server's answer to a sign-in. */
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

/** "SUCCESS" without tokens doesn't count. */
export const isSuccessfulLogin = (reply: Reply<LoginContent | null> | undefined): reply is Reply<LoginContent> =>
  reply?.code === 'SUCCESS' && !!reply.content?.jwt?.access_token

/** The roles with which an account can sign in at a merchant: one per position of an employee, or one without positions. */
export function rolesAtMerchant({ merchantId, merchantName, users }: AccountMerchant): UserPickerEntry[] {
  return (users ?? []).flatMap(user => {
    const whole = { ...user, merchantId, merchantName }
    if (!user.userLevels?.length) return whole
    return user.userLevels.map(({ name, no, departmentNo, positionNo }) =>
      ({ ...whole, levelName: name, levelNo: no, departmentNo, positionNo }))
  })
}
