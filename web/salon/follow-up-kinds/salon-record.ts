import { fenToYuan } from '@/core/format/money'
import { groupDigits } from '@/core/format/values'
import type { CustomerAction } from '@/core/records/action'
import type { SalonRecord, SoldItem } from '@/core/records/dynamics'
import { dayFact, type TodoKind, type TodoLink } from './todo-kind'

export const createBillLinks = (_: CustomerAction, { billId: id }: SalonRecord): TodoLink[] => [{ opens: 'bill', text: '查看消费详情', id }]

const marks: Partial<Record<string, string>> = { TRIAL: '(体)', BONUS: '(赠)' }

/** Returns the name and number of an item, such as "补水护理*2(赠)" of a visit or "补水护理*10¥2,980" of a purchase. */
function summarizeItem({ item, itemType, times, isUnLimitTimes, amount }: SoldItem, isPurchase: boolean) {
  const names = item!.map(({ name }) => name).join('、')
  if (itemType === 'CARD') return names
  const count = isUnLimitTimes === 'Y' || !times ? '不限次' : times
  return `${names}*${count}${isPurchase ? `¥${groupDigits(fenToYuan(amount))}` : (marks[itemType ?? ''] ?? '(普)')}`
}

const summarize = ({ type }: CustomerAction, { items = [] }: SalonRecord) =>
  items
    .filter(({ item }) => item?.length)
    .map(each => summarizeItem(each, type === 'CONSUME'))
    .join('、')

/** Kind of to-do: informs employees that the customer came and used something that was bought earlier. There is nothing to do. */
export const visitRecord: TodoKind<SalonRecord> = {
  title: '顾客当日有到店',
  isRecord: true,
  facts: dayFact,
  links: createBillLinks,
  summarize,
}
/** Kind of to-do: informs employees that the customer came and bought something. There is nothing to do. */
export const purchaseRecord: TodoKind<SalonRecord> = {
  title: '顾客当日有消费',
  isRecord: true,
  facts: dayFact,
  links: createBillLinks,
  summarize,
}
