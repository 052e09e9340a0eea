import { formatTime } from '@/core/format/dates'
import type { PropertyRecord, PurchaseRecord } from '@/core/records/history'
import type { Fen } from '@/core/wire'
import { money } from '@/salon/bill/money'
import type { Figure, RecordRow } from './record-row'

type Things = PropertyRecord['property']
type Swapped = NonNullable<PropertyRecord['outProperty']>[number]

const originMarks: Record<string, string[]> = { TRIAL: ['体验'], BONUS: ['赠'] }
const marksOf = (origin = '') => originMarks[origin] ?? []

export const nameOf = ({ shortName, name }: { shortName?: string; name?: string }) => shortName || name || ''
const namesOf = (things: Things) => (things ?? []).map(nameOf).join('、')

const timesOf = (times?: number) => (times === undefined ? '' : `x${times}`)
const countOf = ({ isUnLimitTimes, times }: Pick<PropertyRecord, 'isUnLimitTimes' | 'times'>) =>
  isUnLimitTimes === 'Y' ? 'x不限' : timesOf(times)

/** An amount, which is grey if it is 0. */
export const sum = (amount?: Fen): Figure => ({ text: money(amount), tone: amount ? undefined : 'nothing' })

/** A purchase. */
export const purchaseRow = ({ id, items, amount, consumeTime }: PurchaseRecord): RecordRow => ({
  items: (items ?? []).map(item => ({ name: nameOf(item), marks: marksOf(item.itemType), count: countOf(item) })),
  side: sum(amount),
  date: formatTime(consumeTime),
  bill: id,
})

/** A gift. Unless it is a product, it can be used and has a history. */
export function giftRow(record: PropertyRecord): RecordRow {
  const { property, propertyId, propertyType, isUnLimitTimes, leaveTimes = 0, consumeTime, billId, type } = record
  const isArticle = propertyType === 'GOODS_BONUS'
  return {
    items: [{ name: namesOf(property), count: countOf(record) }],
    notes: !isArticle && isUnLimitTimes !== 'Y' && leaveTimes > 0 ? [`余${leaveTimes}次`] : [],
    date: formatTime(consumeTime),
    bill: billId,
    noBill: type === 'GRADE_RIGHTS' ? '权益赠送的，没有详情页' : undefined,
    more: isArticle ? undefined : { text: '消耗记录', opens: { property: propertyId } },
  }
}

/** A used service. */
export const consumptionRow = ({ property, propertyType, times, amount, users, consumeTime, billId }: PropertyRecord): RecordRow => ({
  items: [{ name: namesOf(property), marks: marksOf(propertyType), count: timesOf(times && Math.abs(times)) }],
  side: sum(amount && Math.abs(amount)),
  staff: (users ?? []).map(({ name }) => name).join('、'),
  date: formatTime(consumeTime),
  bill: billId,
})

/** An exchange: what was returned, then what was received. */
export function swapRow({ outProperty, inProperty, consumeFee, consumeTime, billId }: PropertyRecord): RecordRow {
  const line = (way: '换出' | '换入', { propertyType, isUnLimitTimes }: Swapped, name: string, times: number) =>
    ({ way, name, marks: marksOf(propertyType), count: isUnLimitTimes === 'Y' ? 'x不限次' : timesOf(times) })
  return {
    items: [
      ...(outProperty ?? []).map(each => line('换出', each, namesOf(each.property), Math.abs(each.times))),
      ...(inProperty ?? []).map(each => line('换入', each, (each.property ?? []).map(thing => `${nameOf(thing)} / `).join(''), each.times)),
    ],
    side: sum(consumeFee),
    date: formatTime(consumeTime),
    bill: billId,
  }
}
