import { firstOf } from '../salon/table'
import type { Accounts } from '../sign-in/accounts'
import type { Sockets } from '../sockets'
import { receiveMessages } from './delivery'
import { wechatOf } from './wechat'

export const createWechatControls = ({ accounts, sockets }: { accounts: Accounts; sockets: Sockets }) => ({
  /**
   * Adds texts from the contact with this nickname, as if the customer had sent them, and returns their ids. `ago` says by how many
   * milliseconds the contact's clock is slow. The events can be sent twice or in reverse order, as on a bad connection.
   */
  receiveTexts({
    mobile,
    from,
    texts,
    ago = 0,
    ...way
  }: {
    mobile: string
    from: string
    texts: string[]
    ago?: number
    isTwice?: boolean
    isReversed?: boolean
  }) {
    const [
      {
        salon,
        staff: { shopId },
      },
    ] = accounts.find(mobile).posts
    const { friends, openChat } = wechatOf(salon)
    const friend = firstOf(friends.where(each => each.nickName === from && (!shopId || each.shopId === shopId)))
    return receiveMessages(salon, sockets, openChat(friend), texts, { sendTime: Date.now() - ago, ...way }).map(({ id }) => id)
  },

  failMessages({ mobile, times = 1 }: { mobile: string; times?: number }) {
    wechatOf(accounts.find(mobile).posts[0].salon).failing.next = times
  },

  /** Sets whether the first WeChat account of an employee's shop is signed in. */
  signAccount({ mobile, loginStatus }: { mobile: string; loginStatus: 'ONLINE' | 'OFFLINE' }) {
    const [{ salon, staff }] = accounts.find(mobile).posts
    const account = firstOf(salon.serviceAccounts.where(({ shopId }) => !staff.shopId || shopId === staff.shopId))
    account.loginStatus = loginStatus
  },
})
