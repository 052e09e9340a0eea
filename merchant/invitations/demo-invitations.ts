import type { PushDetails } from '@/core/records/push'
import type { EpochMs, Id } from '@/core/wire'
import { isMember } from '../customers/customer-totals'
import type { DemoStep } from '../demo/step'
import { subtractWorkingHours } from '../demo/working-hours'
import { addNotification } from '../notifications/notify-staff'
import type { Customer, Staff } from '../salon/records'
import { createStaffFinder } from '../salon/staff'
import { day, hour } from '../salon/time'
import { rolesOf, seesCustomer } from '../sign-in/roles'
import { earningsOf, summariseEarnings, type Earning } from './earnings'
import { giftInvitationsOf, sharesOf } from './friends'
import { gifts, giveGiftsToCustomer, staffGiftsOf } from './gifts'
import { listLiveRooms, mallItems } from './mall'
import { linkedWechatOf } from './payouts'

const passedOn = gifts.filter(({ presentType }) => presentType !== 'INVITE')

/**
 * Gives employees gifts to distribute, and customers gifts to share. Most friends whom customers have already invited get a record of the
 * gift through which they came.
 */
export const addDemoInvitations: DemoStep = (salon, random, now) => {
  for (const { id: userId } of salon.staff.values()) {
    for (const present of gifts) {
      const createTs = now - (present.id === gifts[0]!.id ? 5 * hour : random.between(3, 60) * day)
      staffGiftsOf(salon).add({ userId, presentId: present.id, present, stockNum: random.between(8, 40), createTs })
    }
  }

  const byNo = createStaffFinder(salon.staff)
  const firstUses = new Map<Id, EpochMs>()
  const firstPurchases = new Map<Id, EpochMs>()
  for (const { customerId, submitTime, status, consumeList, purchaseList } of salon.bills.values()) {
    if (status !== 'NORMAL') continue
    const isEarlier = (times: Map<Id, EpochMs>) => submitTime < (times.get(customerId) ?? Infinity)
    if (consumeList.length && isEarlier(firstUses)) firstUses.set(customerId, submitTime)
    if (purchaseList.length && isEarlier(firstPurchases)) firstPurchases.set(customerId, submitTime)
  }

  for (const friend of salon.customers.values()) {
    const inviter = salon.customers.get(friend.inviteCustomerId!)
    if (!inviter || random.chance(0.2)) continue
    const giver = byNo(inviter.shopId, inviter.distributionSubUserNo) ?? byNo(inviter.shopId, inviter.distributionUserNo)
    if (!giver) continue
    const gift = random.pick(passedOn)
    const serviceDate = firstUses.get(friend.id)
    const isNew = !serviceDate && random.chance(0.3)
    giftInvitationsOf(salon).add({
      inviterId: inviter.id,
      friendId: friend.id,
      gift,
      userId: giver.id,
      isRead: isNew ? 'N' : 'Y',
      receiveDate: friend.createTs,
      serviceDate,
      convertDate: isMember(friend) ? firstPurchases.get(friend.id) : undefined,
    })
    sharesOf(salon).set(inviter.id, (sharesOf(salon).get(inviter.id) ?? 0) + random.between(1, 4))
  }
  for (const { id, shopId, distributionSubUserNo } of salon.customers.where(({ isInvitor }) => isInvitor === 'Y')) {
    const giver = byNo(shopId, distributionSubUserNo)
    if (!giver) continue
    for (const present of passedOn.slice(0, random.between(0, 2))) {
      giveGiftsToCustomer(salon, id, giver.id, { presentId: present.id, present }, random.between(1, 5), now - random.between(1, 90) * day)
    }
  }
}

/** Mobile number of the adviser who has many earnings, to try the app with a long list. */
const busiest = '13800000003'
const fewRecords = 24
const manyRecords = 500

export const addDemoEarnings: DemoStep = (salon, random, now) => {
  const rooms = listLiveRooms(salon, now)
  const lately = subtractWorkingHours(now, 3)

  function createOrder(index: number): Pick<Earning, 'type' | 'balance' | 'orderItem'> {
    if (index % 8 === 5) return { type: 'FREE_PRESENT', balance: gifts[0]!.rebateUserFee!, orderItem: { name: gifts[0]!.name } }
    if (index % 8 === 6) return { type: 'BUY_PRESENT', balance: gifts[2]!.rebateUserFee!, orderItem: { name: gifts[2]!.name } }
    const { name, userProfit, marketingType } = mallItems[random.between(0, mallItems.length - 2)]!
    const bought = { balance: userProfit!, orderItem: { mallItemName: name, marketingType } }
    if (index % 8 !== 3) return { type: 'MALL_ITEM', ...bought }
    return { type: 'WEBCAST_PURCHASE', ...bought, orderItem: { mallItemName: name, userProfitSceneBody: { roomTitle: rooms[0]!.title } } }
  }

  /** Adds an employee's earnings and payouts of the last months. Some orders were cancelled and some payouts failed. */
  function addHistory({ id: userId, mobile }: Staff, customers: Customer[]) {
    const add = (fields: Omit<Earning, 'id' | 'userId'>) => earningsOf(salon).add({ userId, ...fields })
    const count = mobile === busiest ? manyRecords : fewRecords
    for (let index = count; index > 0; index--) {
      const consumeTime = subtractWorkingHours(now, 1800 * (index / count) ** 1.5)
      const sourceCustomer = random.pick(customers)
      const takenBack = consumeTime + Math.min(hour, (now - consumeTime) / 2)
      const earned = { ...createOrder(index), sourceCustomer, consumeTime }
      const { balance } = summariseEarnings(salon, userId)
      if (index % 12 === 4 && balance > 12_000) {
        const isReturned = index % 24 === 4
        const paid = Math.floor(Math.min(balance, 50_000) / 5000) * 5000
        add({ type: 'WITHDRAW', status: 'NORMAL', balance: paid, consumeTime })
        if (isReturned) add({ type: 'WITHDRAW', status: 'NORMAL', mode: 'ROLLBACK', balance: paid, consumeTime: takenBack })
      } else if (index % 12 === 7) {
        add({ ...earned, status: 'HISTORY' })
      } else {
        add({ ...earned, status: 'NORMAL' })
        if (index % 12 === 9) add({ ...earned, status: 'NORMAL', mode: 'ROLLBACK', consumeTime: takenBack })
      }
    }
    const { name, userProfit, marketingType } = mallItems[0]!
    const orderItem = { mallItemName: name, marketingType }
    add({
      type: 'MALL_ITEM',
      status: 'NORMAL',
      balance: userProfit!,
      consumeTime: lately,
      sourceCustomer: customers[0],
      orderItem,
      isPending: true,
    })
  }

  const notify = ({ id: userId }: Staff, module: string, text: string, ext: PushDetails) =>
    addNotification(salon, { userId, module, text, ext, sendTime: lately })

  for (const employee of salon.staff.values()) {
    const [role] = rolesOf(employee)
    const customers = salon.customers.where(customer => seesCustomer(employee, role, customer) && customer.isPolling !== 'Y')
    if (!customers.length) continue
    random.restart(employee.id)
    addHistory(employee, customers)
    if (role === 'SECOND') linkedWechatOf(salon).set(employee.id, `wallet-${employee.id}`)
    notify(employee, 'PROFIT', `${customers[0]!.name}购买了${mallItems[0]!.name}，成团后您将获得收益`, { type: 'USER_PROFIT' })
    const invitation = giftInvitationsOf(salon)
      .where(({ userId }) => userId === employee.id)
      .at(-1)
    if (!invitation) continue
    const inviter = salon.customers.get(invitation.inviterId)!
    const ext = { type: 'CUSTOMER_INVITE_DETAIL', customerId: inviter.id, customerShopId: inviter.shopId }
    notify(employee, 'INVITOR', `${inviter.name}的好友领取了礼品`, ext)
  }
}
