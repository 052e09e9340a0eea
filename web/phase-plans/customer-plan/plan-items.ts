import { fenToYuan } from '@/core/format/money'
import type { CustomerCard, CustomerProperty } from '@/core/records/assets'
import type { PlanItem } from '../records/phase-plan'
import type { EpochMs, Fen, Id, Yuan } from '@/core/wire'
import { unusableReason } from '@/salon/benefits/unusable-reason'
import type { PickedService } from '@/salon/service-picker/categories'

export function priceItem(item: PlanItem, price: Fen, num: number): PlanItem {
  return { ...item, num, inputPrice: fenToYuan(price), numPrice: fenToYuan(price * num), showInputAmount: false }
}
export const unitPrice = ({ inputPrice, price = 0 }: PlanItem): Fen => (inputPrice === undefined ? price : Math.round(inputPrice * 100))

export const toPlanItems = (chosen: readonly (PlanItem | PickedService)[]): PlanItem[] =>
  chosen.map(each => {
    if ('num' in each) return each
    const { price = 0 } = each
    return priceItem({ ...each, priceStr: fenToYuan(price) as Yuan }, price, 1)
  })

/** Returns the total price of the items. Returns `undefined` without items, so that the target stays empty. */
export const totalOf = (items: readonly PlanItem[]): Fen | undefined =>
  items.length ? items.reduce((sum, item) => sum + unitPrice(item) * (item.num ?? 1), 0) : undefined

export interface RemainingRight {
  propertyId: Id
  name: string
  /** Price of a single use, or of the whole course if its number of uses is unknown. */
  price: Fen
  /** Number of remaining uses. Has no meaning if `isUnlimited` is set. */
  times: number
  isUnlimited: boolean
  type: CustomerProperty['type']
}

/** Returns the courses that a customer can still use. Products are left out. */
export const remainingRights = (courses: readonly CustomerProperty[], now: EpochMs): RemainingRight[] =>
  courses
    .filter(
      course =>
        !unusableReason(course, now)
        && ((course.times ?? 0) > 0 || course.isUnLimitTimes === 'Y')
        && !(course.isDeposit === 'Y' && course.depositTimes === 0)
        && !(['GOODS', 'GOODS_BONUS'] as string[]).includes(course.type),
    )
    .map(({ id: propertyId, property, propertyName, totalPrice = 0, timesTotal, times = 0, isUnLimitTimes, type }) => ({
      propertyId,
      name: property.map(({ name }) => name).join('、') || propertyName,
      price: Math.floor(totalPrice / (timesTotal || 1)) || 0,
      times,
      isUnlimited: isUnLimitTimes === 'Y',
      type,
    }))

/**
 * Returns the money on a customer's cards, without deleted and expired cards. `undefined` if the customer has never had a card, `NaN` if a
 * balance is unknown.
 */
export function getCardBalance(cards: readonly CustomerCard[], now: EpochMs): Fen | undefined {
  const usable = cards.filter(({ status, invalidTime }) => status !== 'DELETED' && (!invalidTime || invalidTime > now))
  return cards.length ? usable.reduce((sum, { balance = NaN }) => sum + balance, 0) : undefined
}
