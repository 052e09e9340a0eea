import { isRecord, parseJson } from '../json'
import type { StorageWrapper } from '../storage'
import type { Id, LastLoginInfo, LoginContent, ManagerRole, Reply, SignedInUser, UserLevel } from '../wire'

/** The last choice at sign-in, an empty record when there is none. Most store it as JSON text, some as a record. */
export function readLastLogin(db: Pick<StorageWrapper, 'getItem'>): LastLoginInfo {
  const stored = db.getItem('last_login_info')
  const info = typeof stored === 'string' ? parseJson(stored) : stored
  return isRecord(info) ? info : {}
}

interface Employment {
  shopId?: Id
  levels?: UserLevel[]
}

/** What somebody works as. Who holds several positions works in the one she chose last, else as adviser if she is one. */
export function settleRole(user: Employment, userId?: Id, last: LastLoginInfo = {}): ManagerRole {
  if (!user.shopId) return 'MERCHANT'
  const positions = (user.levels ?? []).map(level => level.positionNo)
  if (!positions.length) return 'SHOP'
  const choseHerself = last.userId === undefined || last.userId === userId
  const chosen = choseHerself && positions.find(position => position === last.positionNo)
  return chosen || positions.find(position => position === 'FIRST') || positions[0]!
}

/** The signed-in person out of the answer to a sign-in, by whatever road she came. */
export function unpackLogin(content: LoginContent, last?: LastLoginInfo): SignedInUser {
  const { jwt: _tokens, authority: _permissions, id, userId, userName, userNo, ...rest } = content
  return {
    ...rest,
    accountId: id,
    id: userId,
    name: userName,
    ...(userNo && { no: userNo }),
    managerRole: settleRole(content, userId, last),
  }
}

/** Whether a reply really signs somebody in: "SUCCESS" without tokens doesn't. */
export const signsIn = (reply: Reply<LoginContent | null> | undefined): reply is Reply<LoginContent> =>
  reply?.code === 'SUCCESS' && !!reply.content?.jwt?.access_token
