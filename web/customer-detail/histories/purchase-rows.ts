import { formatTime } from '@/core/format/dates'
import type { PropertyRecord, PurchaseRecord } from '@/core/records/history'
import type { Fen } from '@/core/wire'
import { money } from '@/core/format/amounts'
import type { Figure, RecordRow } from './record-row'

type Things = PropertyRecord['property']
type Swapped = NonNullable<PropertyRecord['outProperty']>[number]

const originMarks: Record<string, string[]> = { TRIAL: ['体验'], BONUS: ['赠'] }
const originMark = (origin = '') => originMarks[origin] ?? []

export const nameOf = ({ shortName, name }: { shortName?: string; name?: string }) => shortName || name || ''
const namesOf = (things: Things) => (things ?? []).map(nameOf).join('、')

const timesText = (times?: number) => (times === undefined ? '' : `x${times}`)
const countText = ({ isUnLimitTimes, times }: Pick<PropertyRecord, 'isUnLimitTimes' | 'times'>) =>
  isUnLimitTimes === 'Y' ? 'x不限' : timesText(times)

export const toFigure = (amount?: Fen): Figure => ({ text: money(amount), tone: amount ? undefined : 'nothing' })

export const toPurchaseRow = ({ id, items, amount, consumeTime }: PurchaseRecord): RecordRow => ({
  items: (items ?? []).map(item => ({ name: nameOf(item), marks: originMark(item.itemType), count: countText(item) })),
  side: toFigure(amount),
  date: formatTime(consumeTime),
  bill: id,
})

export function toGiftRow(record: PropertyRecord): RecordRow {
  const { property, propertyId, propertyType, isUnLimitTimes, leaveTimes = 0, consumeTime, billId, type } = record
  const isArticle = propertyType === 'GOODS_BONUS'
  return {
    items: [{ name: namesOf(property), count: countText(record) }],
    notes: !isArticle && isUnLimitTimes !== 'Y' && leaveTimes > 0 ? [`余${leaveTimes}次`] : [],
    date: formatTime(consumeTime),
    bill: billId,
    noBill: type === 'GRADE_RIGHTS' ? '权益赠送的，没有详情页' : undefined,
    more: isArticle ? undefined : { text: '消耗记录', opens: { property: propertyId } },
  }
}

export const toConsumptionRow = ({ property, propertyType, times, amount, users, consumeTime, billId }: PropertyRecord): RecordRow => ({
  items: [{ name: namesOf(property), marks: originMark(propertyType), count: timesText(times && Math.abs(times)) }],
  side: toFigure(amount && Math.abs(amount)),
  staff: (users ?? []).map(({ name }) => name).join('、'),
  date: formatTime(consumeTime),
  bill: billId,
})

export function toSwapRow({ outProperty, inProperty, consumeFee, consumeTime, billId }: PropertyRecord): RecordRow {
  const line = (
    exchange: RecordRow['items'][number]['exchange'],
    { propertyType, isUnLimitTimes }: Swapped,
    name: string,
    times?: number,
  ) => ({
    exchange,
    name,
    marks: originMark(propertyType),
    count: isUnLimitTimes === 'Y' ? 'x不限次' : timesText(times),
  })
  return {
    items: [
      ...(outProperty ?? []).map(each => line('returned', each, namesOf(each.property), each.times && Math.abs(each.times))),
      ...(inProperty ?? []).map(each =>
        line('received', each, (each.property ?? []).map(thing => `${nameOf(thing)} / `).join(''), each.times),
      ),
    ],
    side: toFigure(consumeFee),
    date: formatTime(consumeTime),
    bill: billId,
  }
}
