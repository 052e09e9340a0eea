import type { ActionBatchRequest, ActionCreation } from '@/core/records/action'
import type { EpochMs } from '@/core/wire'
import { isNonNegativeInteger } from '@/kit/validate'

/** How an action comes again: every so many days, each year or month, or on a ladder of days. */
export type Rule = 'circulateAdd' | 'repeatAdd' | 'stepAdd'

/** What is typed of a new action. */
export interface NewAction {
  type: string
  remark: string
  /** None yet for a batch, which may be for any day. */
  day?: EpochMs
  rule?: Rule
  interval: string
  count: string
  repeats: 'YEAR' | 'MONTH'
  month: number
  date: number
  calendar: 'S' | 'L'
  /** After how many days each time; an empty one doesn't count. */
  steps: string[]
}

export const mostSteps = 10

const isCount = (text: string) => isNonNegativeInteger(text) && Number(text) > 0
const stepDays = (steps: readonly string[]) => steps.map(Number).filter(day => day > 0)

/** Which days of a ladder can't be: none that is a day, or none after all those before it. */
export const wrongSteps = (steps: readonly string[]) =>
  steps.map((step, place) => !!step && (!isCount(step) || Number(step) <= Math.max(0, ...stepDays(steps.slice(0, place)))))

/** What is wrong with it, the first thing first. */
export function findMistake({ type, day, remark, rule, interval, count, steps }: NewAction) {
  if (!type) return '请选择要新增的事项！'
  if (!day) return '请选择批量待办的日期！'
  if (remark.length > 100) return '请输入1-100个字符的备注内容！'
  if (rule === 'circulateAdd') {
    if (!isCount(interval)) return '相隔天数必须是大于0的整数'
    if (!isCount(count)) return '重复次数必须是大于0的整数'
    if (Number(count) < 2) return '重复次数必须大于等于2'
  }
  if (rule === 'stepAdd') {
    if (steps.some(step => step && !isCount(step))) return '天数必须是大于0的整数'
    if (wrongSteps(steps).includes(true)) return '阶梯天数不可小于前一次天数!'
  }
  return ''
}

type Common = Pick<ActionBatchRequest, 'type' | 'actionTime' | 'remark'>
type Series = Pick<ActionCreation, 'cycles' | 'day' | 'reCreate' | 'stepVisit'>

export const commonOf = ({ type, day, remark }: NewAction): Common =>
  ({ type, actionTime: day!, ...(remark && { remark: [remark] }) })

export function seriesOf({ rule, interval, count, repeats, month, date, calendar, steps }: NewAction): Series {
  if (rule === 'circulateAdd') return { cycles: Number(count), day: Number(interval) }
  if (rule === 'repeatAdd') {
    return { reCreate: { type: repeats, month: repeats === 'YEAR' ? month : 0, day: date, dateType: calendar } }
  }
  const days = rule === 'stepAdd' ? stepDays(steps) : []
  return days.length ? { stepVisit: days.map((day, place) => ({ times: place + 1, day })) } : {}
}
