import { computed, ref, watch } from 'vue'
import { formatTime, readTime, type Time } from '@/core/format/dates'
import { message } from '@/core/services'
import { addDays, daysBetween, monthOf, type Day } from './calendar'

export type DateType = 'date' | 'datetime' | 'dateOfMonth'

export interface DateRules {
  type: DateType
  /** Every day from one to another instead of a single one. */
  range?: boolean
  /** A second tap on a day drops it. */
  canCancel: boolean
  /** What is chosen when the picker opens. */
  current?: Time | { start?: Time; end?: Time }
  /** No day, or month, before the present one; or none after it. */
  noPast?: boolean
  noFuture?: boolean
  /** The longest range, in days from its first to its last. */
  maxDays: number
  /** With a time: both must be chosen. */
  mustHave: boolean
}

const textOf = (time: Time): Day => formatTime(time, 'YYYY/MM/DD')

const isPair = (current: DateRules['current']): current is { start?: Time; end?: Time } =>
  !!current && typeof current === 'object' && 'start' in current

/** Which days, which month or which moment are chosen, and what a tap, the page and the button "确认" do about it. */
export function useDateChoice(rules: DateRules) {
  /** The chosen days in order, or the chosen month. */
  const chosen = ref<string[]>([])
  /** The rows of the time wheels: none until one of them was turned. */
  const time = ref<number[]>([])
  let confirmed = { chosen: chosen.value, time: time.value }
  const today = ref(textOf(Date.now()))

  const isRange = () => rules.type === 'date' && !!rules.range
  const keep = () => void (confirmed = { chosen: chosen.value, time: time.value })

  /** What the page holds, if it does. */
  const given = computed((): { first?: Day; last?: Day } => {
    const { current } = rules
    const [start, end] = isPair(current) ? [current.start, current.end] : [current]
    const first = readTime(start)
    return { first: first && textOf(first), last: first && end && isRange() ? textOf(end) : undefined }
  })

  // The page has moved on to other days since the last choice.
  watch(given, ({ first }) => {
    if (first && !confirmed.chosen.some(one => first.startsWith(one))) confirmed.chosen = []
  })
  watch(isRange, now => {
    if (!now && Math.max(chosen.value.length, confirmed.chosen.length) > 1) confirmed.chosen = chosen.value = []
  })

  function startingChoice() {
    const { first, last } = given.value
    const isMonth = rules.type === 'dateOfMonth'
    if (first && last) return daysBetween(first, last)
    if (confirmed.chosen.length > Number(!!first && !isMonth)) return confirmed.chosen
    const day = first ?? today.value
    return [isMonth ? day.slice(0, 7) : day]
  }

  /** The rows of a moment that the page holds; a mere day has none. */
  function givenTime() {
    const { type, current } = rules
    if (type !== 'datetime' || isPair(current) || (typeof current === 'string' && !current.includes(':'))) return undefined
    const moment = readTime(current)
    return moment && [moment.hour(), moment.minute()]
  }

  /** Begins with what was confirmed last, or with what the page holds. Answers the month to show, by its number. */
  function start() {
    today.value = textOf(Date.now())
    time.value = givenTime() ?? confirmed.time
    const wanted = startingChoice()
    chosen.value = wanted.filter(text => !isOff(text))
    // A phone lies open over night: what could be chosen yesterday may be over.
    if (!chosen.value.length) chosen.value = [today.value.slice(0, wanted[0]!.length)]
    return monthOf(chosen.value[0]!)
  }

  function isOff(text: string) {
    const now = today.value.slice(0, text.length)
    return (!!rules.noPast && text < now) || (!!rules.noFuture && text > now)
  }

  function tap(text: string) {
    const [first] = chosen.value
    if (isOff(text)) return
    if (rules.type === 'dateOfMonth') chosen.value = [text]
    else if (chosen.value.length === 1 && text === first) chosen.value = rules.canCancel ? [] : [text]
    else chosen.value = isRange() && chosen.value.length === 1 ? daysBetween(first!, text) : [text]
  }

  /** Proposes the days from one to another. Answers the month to show, by its number. */
  function propose([first, last]: [Day, Day]) {
    chosen.value = (isRange() ? daysBetween(first, last) : [first]).filter(day => !isOff(day))
    return monthOf(first)
  }

  /** Drops what has passed while the picker lay open over midnight; answers whether there was any. */
  function dropPassed() {
    today.value = textOf(Date.now())
    const left = chosen.value.filter(text => !isOff(text))
    if (left.length === chosen.value.length) return false
    chosen.value = left
    return true
  }

  /** What keeps the choice from being taken, in words. */
  function refusal() {
    const { type, mustHave, maxDays } = rules
    if (dropPassed()) return '所选日期已过，请重新选择'
    const [first, last] = [chosen.value[0], chosen.value.at(-1)]
    if (type === 'datetime' && mustHave) return !first ? '请先选择日期' : !time.value.length ? '请先选择时间' : ''
    if (type !== 'date' || !maxDays || !first || last! <= addDays(first, maxDays)) return ''
    return `最多选择${maxDays < 30 ? `${maxDays}天` : `${Math.floor(maxDays / 30)}个月`}查询`
  }

  /** What was chosen, as the page gets it; nothing when it can't be taken, and the visitor is told why. */
  function confirm(): string | string[] | undefined {
    const reason = refusal()
    if (reason) return void message.error(reason)
    keep()
    if (rules.type !== 'datetime') return [...chosen.value]
    const [day] = chosen.value
    const moment = time.value.map(part => String(part).padStart(2, '0')).join(':')
    return day && moment ? `${day} ${moment}` : ''
  }

  return { chosen, time, today, start, tap, isOff, propose, confirm }
}
