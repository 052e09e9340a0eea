/*
 * Describes to-dos that remind employees to contact a customer some time after a service was used
 * or a product was bought. Both kinds read the same `LastUse` data and link to the bill. They
 * differ in where the length of the cycle comes from: the service text calculates it from the
 * dates, the product text takes it from `days`.
 */
import { formatTime } from '@/core/format/dates'
import type { EpochMs, Id } from '@/core/wire'
import { fact } from './fact'
import { daysUntilTodo, type TodoKind } from './todo-kind'

interface LastUse {
  consumeTime?: EpochMs
  billId?: Id
  days?: number
  items?: { item?: { name?: string }[]; times?: number }[]
}

/**
 * Gives the first name of the first item; further items don't appear in the texts.
 */
const itemName = ({ items }: LastUse) => items?.[0]?.item?.[0]?.name

/** Kind of to-do: it's time to repeat a service. */
export const serviceCycleTodo: TodoKind<LastUse> = {
  isSystem: true,
  facts: (_, data) => [fact('上次消耗时间', formatTime(data.consumeTime)), fact('消耗项目', itemName(data) ?? '--')],
  links: (_, { billId: id }) => [{ opens: 'bill', text: '上次消费记录', id }],
  // The number of the follow-up is added only if it is set and not zero: 2 gives "（项目回访第2次回访）".
  summarize: ({ serialTimes }, data) => `回访项目：${itemName(data) ?? '--'}${serialTimes ? `（项目回访第${serialTimes}次回访）` : ''}`,
  explain(todo, data, name) {
    const { consumeTime } = data
    if (!consumeTime) return ''
    const item = itemName(data) ?? ''
    // Counts from the time of use to the end of the to-do's day, so the hour of the visit doesn't
    // cost a day: 05-22 at 10:00 to 06-01 gives 10.
    return `顾客${name}上次到店消耗${item}项目的时间为${formatTime(consumeTime)},根据设置的${item}项目${daysUntilTodo(todo, consumeTime)}天回访周期，今天为回访日。因为项目的使用是有周期性的，在项目周期内使用才能发挥项目的最大价值。我们建议在项目消耗周期到来之前，提前预约顾客。在联系顾客进行沟通后，可点击下方【完成该事项】，记录与顾客的沟通情况`
  },
}

/** Kind of to-do: a product that the customer has bought should be used up by now. */
export const goodsCycleTodo: TodoKind<LastUse> = {
  isSystem: true,
  facts: (_, data) => [fact('上次购买时间', formatTime(data.consumeTime)), fact('购买产品', itemName(data) ?? '--')],
  links: (_, { billId: id }) => [{ opens: 'bill', text: '上次购买记录', id }],
  summarize: (_, data) => `回访产品：${itemName(data) ?? '--'}${data.items?.[0]?.times ? `*${data.items[0].times}` : ''}`,
  explain(_, data, name) {
    const { consumeTime, days } = data
    // Either value is enough for the text, and 0 `days` counts as present. A missing one leaves
    // its place in the sentence empty.
    if (!consumeTime && days === undefined) return ''
    const item = itemName(data) ?? ''
    return `顾客${name}上次到店购买产品${item}的时间为${formatTime(consumeTime, 'YYYY-MM-DD', '')}，根据设置的${item}产品${days ?? ''}天回访周期，今天为回访日。产品的使用是有周期性的，门店在销售产品给客人之后，产品的用量和时间是固定的。我们建议销售出去的产品需要一个定期的回访，提醒员工回访顾客，进行二次销售。在联系顾客进行沟通后，可点击下方[完成该事项]，记录与顾客的沟通情况`
  },
}
