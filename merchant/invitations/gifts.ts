import type { Gift, GiftHolding } from '@/invitations/records/invitation'
import type { EpochMs, Id } from '@/core/wire'
import { coupons, services } from '../config/catalogue'
import { perSalon, type Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

const yuan = 100
const property = (...names: string[]) => names.map(wanted => ({ name: services.find(({ name }) => name === wanted)!.name }))
const coupon = (wanted: string) => ({ name: coupons.find(({ name }) => name === wanted)!.name })

export const gifts: (Gift & { id: Id })[] = [
  {
    id: 601,
    name: '新客体验礼包',
    type: 'free',
    isInvite: 'Y',
    rebateUserFee: 20 * yuan,
    isShowDetail: 'Y',
    img: 'mall/gift/welcome.jpg',
    title: '第一次来，先体验再决定',
    detail: '60分钟深层补水护理一次，含皮肤检测，到店即可使用。',
    services: [{ property: property('深层补水护理'), times: 1 }],
    coupons: [{ coupon: coupon('补水护理抵扣券'), num: 1 }],
  },
  {
    id: 602,
    name: '肩颈舒缓体验',
    type: 'buy',
    price: 990,
    isInvite: 'Y',
    rebateUserFee: 5 * yuan,
    isShowDetail: 'N',
    services: [{ property: property('肩颈舒缓'), times: 1 }],
  },
  {
    id: 603,
    name: '闺蜜同行礼盒',
    type: 'buy',
    price: 99 * yuan,
    isInvite: 'Y',
    rebateUserFee: 1250,
    isShowDetail: 'Y',
    img: 'mall/gift/friends.jpg',
    title: '两个人一起，更放松',
    detail: '三项护理任选，两人可同时到店，有效期90天。',
    services: [{ property: property('小气泡清洁', '眼周淡纹护理', '头皮养护（头疗）'), times: 2 }],
    coupons: [{ coupon: coupon('随机红包'), num: 2 }],
    cards: [{ name: '银卡体验卡' }],
  },
  { id: 604, name: '玫瑰花茶一份', type: 'free', isInvite: 'N', isShowDetail: 'N', services: [], cards: [], coupons: [] },
  {
    id: 611,
    name: '焕颜邀请礼',
    type: 'buy',
    price: 19_900,
    presentType: 'INVITE',
    isInvite: 'Y',
    rebateUserFee: 30 * yuan,
    isShowDetail: 'Y',
    img: 'mall/gift/glow.jpg',
    title: '自己变美，也请好友一起',
    detail: '含玻尿酸焕颜护理一次。购买后可邀请三位好友免费体验补水护理。',
    services: [{ property: property('玻尿酸焕颜护理'), times: 1 }],
  },
  {
    id: 612,
    name: '美肤体验官',
    type: 'free',
    presentType: 'INVITE',
    isInvite: 'Y',
    rebateUserFee: 10 * yuan,
    isShowDetail: 'N',
    services: [{ property: property('小气泡清洁'), times: 1 }],
  },
]
/** Gift that a new inviter receives to pass on to friends. */
const firstGift = gifts[0]!
const giftsForInviters = 3

interface StaffHolding extends GiftHolding {
  userId: Id
}

interface CustomerHolding extends GiftHolding {
  customerId: Id
  /** Id of the employee who gave the customer the gifts. */
  userId: Id
}

/** Gifts that employees have in stock to give to customers. */
export const staffGiftsOf = perSalon(({ id }) => new Table<StaffHolding>(firstId(id)))
/** Gifts that customers have in stock to pass on to friends. */
export const customerGiftsOf = perSalon(({ id }) => new Table<CustomerHolding>(firstId(id)))

/**
 * Adds gifts to those that a customer can pass on to friends. Also marks the customer as an inviter. Doesn't reduce the employee's stock.
 */
export function giveGiftsToCustomer(
  salon: Salon,
  customerId: Id,
  userId: Id,
  { presentId, present }: Pick<GiftHolding, 'presentId' | 'present'>,
  num: number,
  createTs: EpochMs,
) {
  const table = customerGiftsOf(salon)
  const [held] = table.where(each => each.customerId === customerId && each.presentId === presentId && each.userId === userId)
  if (held) held.stockNum += num
  else table.add({ customerId, userId, presentId, present, stockNum: num, createTs })
  salon.customers.get(customerId)!.isInvitor = 'Y'
}

export const giveFirstGifts = (salon: Salon, customerId: Id, userId: Id, now: EpochMs) =>
  giveGiftsToCustomer(salon, customerId, userId, { presentId: firstGift.id, present: firstGift }, giftsForInviters, now)
