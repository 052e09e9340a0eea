import { createHash, randomBytes } from 'node:crypto'
import type { Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Salon } from '../salon/salon'
import type { Account, Accounts } from './accounts'

const prefix = 'staff-'

export type Wecom = ReturnType<typeof createWecom>

/** Creates a simulation of WeCom's server: its users, authorisation codes, and signatures of page addresses. */
export function createWecom(accounts: Accounts) {
  const codes = new Map<string, Account>()
  const secret = randomBytes(16).toString('hex')
  /** For each device (see `clientOf`), the WeCom users who have signed in there with an authorisation code. */
  const usersOfClients = new Map<string, Set<Account>>()

  const findUser = (wecomUserId: unknown) => accounts.all().find(account => prefix + account.id === wecomUserId)

  return {
    userId: (account: Account) => prefix + account.id,
    staffIdsOf: (wecomUserId: unknown, salon: Salon) =>
      (findUser(wecomUserId)?.posts ?? []).filter(post => post.salon === salon).map(({ staff }) => staff.id),

    /** Creates an authorisation code for an account. The code can be used once. */
    grantCode(account: Account) {
      const code = randomBytes(12).toString('base64url')
      codes.set(code, account)
      return code
    },
    /** Returns the account of an authorisation code. Also allows this device to sign in with the WeCom user's id from then on. */
    redeemCode(code: string, client: string) {
      const account = codes.get(code)
      codes.delete(code)
      if (account) usersOfClients.set(client, new Set([...(usersOfClients.get(client) ?? []), account]))
      return account
    },
    /**
     * Returns the account of a WeCom user. Refuses the request if the device has never redeemed an authorisation code of this user, because
     * anyone can send an id.
     */
    findAuthorisedUser(wecomUserId: unknown, client: string) {
      const account = findUser(wecomUserId)
      if (!account || usersOfClients.get(client)?.has(account)) return account
      throw new Refusal('FAIL', '企业微信授权已失效，请重新打开应用')
    },

    /** Returns the signatures of a page's address, which the app needs to use the functions of the WeCom client. */
    sign(merchantId: Id, url: string) {
      const timestamp = Math.floor(Date.now() / 1000)
      const nonceStr = randomBytes(8).toString('hex')
      const signature = (ticket: string) =>
        createHash('sha1').update(`jsapi_ticket=${ticket}${secret}&noncestr=${nonceStr}&timestamp=${timestamp}&url=${url}`).digest('hex')
      return {
        corpid: `corp-${merchantId}`,
        authCorpId: `corp-${merchantId}`,
        agentid: `${merchantId}`,
        timestamp,
        nonceStr,
        signature: signature('corp'),
        agentSignature: signature('agent'),
      }
    },
  }
}
