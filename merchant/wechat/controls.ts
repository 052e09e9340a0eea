import type { Accounts } from '../sign-in/accounts'
import type { Sockets } from '../sockets'
import { hearFrom } from './delivery'
import { wechatOf } from './wechat'

/** What tests and demonstrations can make happen in the WeChat of a member of staff's shop. */
export const createWechatControls = ({ accounts, sockets }: { accounts: Accounts; sockets: Sockets }) => ({
  /** A customer writes, by her nickname; `ago` milliseconds ago by her clock, twice, or with the last text first. */
  write({ mobile, from, texts, ago = 0, ...way }: {
    mobile: string; from: string; texts: string[]; ago?: number; isTwice?: boolean; isTurned?: boolean
  }) {
    const [{ salon, staff: { shopId } }] = accounts.find(mobile).posts
    const { friends, chatWith } = wechatOf(salon)
    const [friend] = friends.where(each => each.nickName === from && (!shopId || each.shopId === shopId))
    return hearFrom(salon, sockets, chatWith(friend), texts, { sendTime: Date.now() - ago, ...way }).map(({ id }) => id)
  },

  /** So many of the next messages don't reach their customers. */
  failMessages({ mobile, times = 1 }: { mobile: string; times?: number }) {
    wechatOf(accounts.find(mobile).posts[0].salon).failing.next = times
  },

  /** The first service account of her shop is signed out, or in again. */
  signAccount({ mobile, loginStatus }: { mobile: string; loginStatus: 'ONLINE' | 'OFFLINE' }) {
    const [{ salon, staff }] = accounts.find(mobile).posts
    const [account] = salon.serviceAccounts.where(({ shopId }) => !staff.shopId || shopId === staff.shopId)
    account.loginStatus = loginStatus
  },
})
