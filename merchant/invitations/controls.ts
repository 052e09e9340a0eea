import type { Id } from '@/core/wire'
import type { Backend } from '../backend'
import { notifyStaff } from '../notifications/notify-staff'
import { Refusal } from '../replies'
import type { Salon } from '../salon/salon'
import { linkedWechatOf, walletOf } from './payouts'
import { posterCodesOf } from './poster-codes'
import { becomeMember, cancelOrder, claimGift, completeGroups, scanPoster, useGift } from './simulated-actions'

/**
 * Creates the controls for gifts, posters and payouts. They notify the employee concerned and reload the open screens, as the real
 * event would. Customers are identified by mobile number.
 */
export function createInvitationControls(backend: Backend) {
  const { accounts, salons, sockets } = backend

  function findCustomer(mobile: string) {
    for (const salon of salons.values()) {
      const [customer] = salon.customers.where(each => each.mobile === mobile)
      if (customer) return { salon, customer }
    }
    throw new Refusal('NOT_FOUND', `There is no customer with the mobile ${mobile}.`)
  }

  function announceInvitationChanges(salon: Salon, userId: Id) {
    const { shopId } = salon.staff.get(userId)!
    for (const type of ['INVITATION', 'PROFIT', 'CUSTOMER', 'STAFF'] as const)
      sockets.announceChange({ merchantId: salon.id, shopId, type })
  }

  return {
    /**
     * Lets a new friend, who is called `name`, claim a gift that a customer has shared. `from` is the customer's mobile number. Returns the
     * friend's mobile number.
     */
    claimGift({ from, name }: { from: string; name: string }) {
      const { salon, customer } = findCustomer(from)
      const { friend, gift, userId } = claimGift(salon, customer, name)
      announceInvitationChanges(salon, userId)
      const ext = { type: 'CUSTOMER_INVITE_DETAIL', customerId: customer.id, customerShopId: customer.shopId }
      notifyStaff(backend, salon, userId, {
        title: '邀客',
        text: `${name}领取了${customer.name}分享的${gift.name}`,
        module: 'INVITOR',
        ext,
      })
      return friend.mobile
    },

    useGift({ friend }: { friend: string }) {
      const { salon, customer } = findCustomer(friend)
      const userId = useGift(salon, customer)
      announceInvitationChanges(salon, userId)
      notifyStaff(backend, salon, userId, {
        title: '收益',
        text: `${customer.name}已到店使用礼品`,
        module: 'PROFIT',
        ext: { type: 'FREE_PRESENT' },
      })
    },

    becomeMember({ friend }: { friend: string }) {
      const { salon, customer } = findCustomer(friend)
      becomeMember(salon, customer)
      for (const { no } of customer.users)
        for (const { id } of salon.staff.where(staff => staff.no === no && staff.shopId === customer.shopId))
          announceInvitationChanges(salon, id)
    },

    /**
     * Lets a new customer scan a poster, and take the gift or buy the product. `code` is the text in the poster's QR code. Returns the
     * customer's mobile number.
     */
    scanPoster({ code, name }: { code: string; name: string }) {
      const salon = [...salons.values()].find(each => posterCodesOf(each).has(code))
      if (!salon) throw new Refusal('NOT_FOUND', `No poster has the code ${code}.`)
      const { customer, userId } = scanPoster(salon, code, name)
      announceInvitationChanges(salon, userId)
      notifyStaff(backend, salon, userId, {
        title: '收益',
        text: `${name}通过您的推广下单了`,
        module: 'PROFIT',
        ext: { type: 'USER_PROFIT' },
      })
      return customer.mobile
    },

    /** Cancels a customer's last order, so that the employee loses the commission. */
    cancelOrder({ customer: mobile }: { customer: string }) {
      const { salon, customer } = findCustomer(mobile)
      announceInvitationChanges(salon, cancelOrder(salon, customer))
    },

    /** Completes the group purchases of an employee's customers that still need more buyers. The employee gets the commissions. */
    completeGroups({ mobile }: { mobile: string }) {
      const [{ salon, staff }] = accounts.find(mobile).posts
      completeGroups(salon, staff.id)
      announceInvitationChanges(salon, staff.id)
    },

    /** Sets how long payouts to the employees of this user's merchant take, in milliseconds, and whether they fail. */
    setWallet({ mobile, ms = 4000, fails = false }: { mobile: string; ms?: number; fails?: boolean }) {
      Object.assign(walletOf(accounts.find(mobile).posts[0].salon), { ms, fails })
    },

    linkWechat({ mobile, isLinked = true }: { mobile: string; isLinked?: boolean }) {
      const [{ salon, staff }] = accounts.find(mobile).posts
      if (isLinked) linkedWechatOf(salon).set(staff.id, `wallet-${staff.id}`)
      else linkedWechatOf(salon).delete(staff.id)
      announceInvitationChanges(salon, staff.id)
    },
  }
}
