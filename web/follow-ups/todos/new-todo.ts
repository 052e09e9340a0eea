import { dayjs } from '@/core/format/salon-time'
import { today } from '@/core/new-day'
import type { ActionBatchRequest, ActionCreation } from '@/core/records/action'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { isNonNegativeInteger } from '@/kit/validate'
import { isManual } from '@/salon/follow-up-kinds/todo-type'
import { departmentsOf } from '@/salon/org-selector/org-lists'
import { readScheme } from '@/salon/shop-config/read-scheme'

/** How a to-do repeats, in this order: every few days, on a date each year or month, or after increasing numbers of days. */
export type RepeatRule = 'circulateAdd' | 'repeatAdd' | 'stepAdd'

export interface NewTodo {
  type: string
  remark: string
  day?: EpochMs
  rule?: RepeatRule
  interval: string
  count: string
  repeats: 'YEAR' | 'MONTH'
  month: number
  date: number
  calendar: 'S' | 'L'
  /** For the rule `stepAdd`: the numbers of days after which the to-do is repeated, such as "3", "7" and "30". Empty texts are ignored. */
  steps: string[]
}

/** Number of times that a to-do can repeat with the rule `stepAdd`. */
export const maxSteps = 10
/** Number of characters that a to-do's remark can have. The server checks it, too (`merchant/follow-ups/todo-change-routes.ts`). */
export const longestRemark = 100

/** Returns the initial content of the form for a new to-do. For a batch, its `day` is `undefined`, so that the user has to choose one. */
export function createTodoDraft({ day = today.value, isBatch }: { day?: EpochMs; isBatch: boolean }): NewTodo {
  const start = dayjs(day)
  return {
    type: '',
    remark: '',
    day: isBatch ? undefined : day,
    interval: '7',
    count: '2',
    repeats: 'YEAR',
    month: start.month() + 1,
    date: start.date(),
    calendar: 'S',
    steps: [''],
  }
}

/** Loads the types of to-dos that employees can add themselves. Without a shop, these are the merchant's default types. */
export async function loadTypesToAdd(shopId?: Id) {
  const { department = [] } = await metadata.getOrReject(['department', 'actionType'])
  const departments = shopId ? departmentsOf([shopId], department).map(({ no }) => no) : []
  const { actionType } = await readScheme(['actionType'], shopId, departments)
  return actionType.filter(isManual)
}

const isPositiveInteger = (text: string) => isNonNegativeInteger(text) && Number(text) > 0
const stepDays = (steps: readonly string[]) => steps.map(Number).filter(day => day > 0)

/**
 * Returns for each number of days whether it is invalid. Valid are empty texts, and positive integers that are greater than all numbers
 * before them.
 */
export const invalidSteps = (steps: readonly string[]) =>
  steps.map((step, index) => !!step && (!isPositiveInteger(step) || Number(step) <= Math.max(0, ...stepDays(steps.slice(0, index)))))

export function findMistake({ type, day, remark, rule, interval, count, steps }: NewTodo): string {
  if (!type) return '请选择要新增的事项！'
  if (!day) return '请选择批量待办的日期！'
  if (remark.length > longestRemark) return `请输入1-${longestRemark}个字符的备注内容！`
  if (rule === 'circulateAdd') {
    if (!isPositiveInteger(interval)) return '相隔天数必须是大于0的整数'
    if (!isPositiveInteger(count)) return '重复次数必须是大于0的整数'
    if (Number(count) < 2) return '重复次数必须大于等于2'
  }
  if (rule === 'stepAdd') {
    if (steps.some(step => step && !isPositiveInteger(step))) return '天数必须是大于0的整数'
    if (invalidSteps(steps).includes(true)) return '阶梯天数不可小于前一次天数!'
  }
  return ''
}

type CommonFields = Pick<ActionBatchRequest, 'type' | 'actionTime' | 'remark'>
type RepeatFields = Pick<ActionCreation, 'cycles' | 'day' | 'reCreate' | 'stepVisit'>

export const commonFields = ({ type, day, remark }: NewTodo): CommonFields => ({
  type,
  actionTime: day!,
  ...(remark && { remark: [remark] }),
})

export function repeatFields({ rule, interval, count, repeats, month, date, calendar, steps }: NewTodo): RepeatFields {
  if (rule === 'circulateAdd') return { cycles: Number(count), day: Number(interval) }
  if (rule === 'repeatAdd') {
    return { reCreate: { type: repeats, month: repeats === 'YEAR' ? month : 0, day: date, dateType: calendar } }
  }
  const days = rule === 'stepAdd' ? stepDays(steps) : []
  return days.length ? { stepVisit: days.map((day, index) => ({ times: index + 1, day })) } : {}
}
