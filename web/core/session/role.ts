import { isAdviser } from '../metadata/roles'
import type { AccountMerchant, LoginContent, UserPickerEntry } from '../records/sign-in'
import type { ManagerRole, SignedInUser, UserLevel } from '../records/staff'
import type { Id, Reply } from '../wire'

interface Employment {
  shopId?: Id
  levels?: UserLevel[] | null
}

/** What somebody works as. Who holds several positions works in the one she has chosen, else as adviser if she is one. */
export function settleRole({ shopId, levels }: Employment, chosen?: ManagerRole): ManagerRole {
  if (!shopId) return 'MERCHANT'
  const positions = (levels ?? []).map(level => level.positionNo)
  if (!positions.length) return 'SHOP'
  return positions.find(position => position === chosen) ?? positions.find(position => isAdviser(position)) ?? positions[0]!
}

/** The position she works in; head office and shop owners have none. */
export const positionOf = ({ levels, managerRole }: SignedInUser) =>
  levels?.find(({ positionNo }) => positionNo === managerRole)?.positionNo

/** The signed-in person out of the answer to a sign-in, by whatever road she came. */
export function unpackLogin(content: LoginContent, chosen?: ManagerRole): SignedInUser {
  const { jwt: _tokens, authority: _permissions, id, userId, userName, userNo, ...rest } = content
  return {
    ...rest,
    accountId: id,
    id: userId,
    name: userName,
    ...(userNo && { no: userNo }),
    managerRole: settleRole(content, chosen),
  }
}

/** Whether a reply really signs somebody in: "SUCCESS" without tokens doesn't. */
export const signsIn = (reply: Reply<LoginContent | null> | undefined): reply is Reply<LoginContent> =>
  reply?.code === 'SUCCESS' && !!reply.content?.jwt?.access_token

/** The roles an account may sign in as at a merchant: one for each position of a staff user, or one for her as a whole. */
export function rolesAt({ merchantId, merchantName, users }: AccountMerchant): UserPickerEntry[] {
  return (users ?? []).flatMap(user => {
    const whole = { ...user, merchantId, merchantName }
    if (!user.userLevels?.length) return whole
    return user.userLevels.map(({ name, no, departmentNo, positionNo }) =>
      ({ ...whole, levelName: name, levelNo: no, departmentNo, positionNo }))
  })
}
