import { computed, ref, watch } from 'vue'
import { getNow } from '@/core/format/clock'
import { formatTime, readTime, type Time } from '@/core/format/dates'
import { twoDigits } from '@/core/format/values'
import { message } from '@/core/services'
import { addDays, dayOf, listDays, monthIndexOf, type Day } from './calendar'

type DateType = 'date' | 'datetime' | 'dateOfMonth'

export interface DateRules {
  type: DateType
  range?: boolean
  /** Whether a second tap on the chosen day clears it. */
  canCancel: boolean
  current?: Time | { start?: Time; end?: Time }
  noPast?: boolean
  noFuture?: boolean
  /** Maximum length of a range in days. 0 means no limit. */
  maxDays: number
  /** For `datetime`: whether both day and time must be chosen. */
  mustHave: boolean
}

const isRangeOfTimes = (current: DateRules['current']): current is { start?: Time; end?: Time } =>
  !!current && typeof current === 'object' && 'start' in current

/**
 * Manages the choice of a date picker: a day, a range, a day with a time, or a month. Until `confirmChoice`, it can be reset with
 * `restoreChoice`.
 */
export function useDateChoice(rules: DateRules) {
  /** The chosen days in order, or the chosen month. */
  const chosen = ref<string[]>([])
  /** The chosen hour and minute. Empty until the user turns one of the wheels. */
  const time = ref<number[]>([])
  let confirmed = { chosen: chosen.value, time: time.value }
  const today = ref(dayOf(getNow()))

  const isRange = () => rules.type === 'date' && !!rules.range
  const rememberChoice = () => void (confirmed = { chosen: chosen.value, time: time.value })

  const currentDays = computed((): { first?: Day; last?: Day } => {
    const { current } = rules
    const [start, end] = isRangeOfTimes(current) ? [current.start, current.end] : [current]
    const first = readTime(start)
    return { first: first && dayOf(first), last: first && end && isRange() ? dayOf(end) : undefined }
  })

  // Forgets the last confirmed choice when the page sets another day.
  watch(currentDays, ({ first }) => {
    if (first && !confirmed.chosen.some(one => first.startsWith(one))) confirmed.chosen = []
  })
  watch(isRange, isRangeNow => {
    if (!isRangeNow && Math.max(chosen.value.length, confirmed.chosen.length) > 1) confirmed.chosen = chosen.value = []
  })

  /**
   * Returns the days or the month with which the picker opens: every day of the range in `current`, otherwise the last confirmed choice,
   * otherwise the day in `current` or today. A single day that was confirmed doesn't replace the day in `current`.
   */
  function initialChoice(): string[] {
    const { first, last } = currentDays.value
    const isMonth = rules.type === 'dateOfMonth'
    if (first && last) return listDays(first, last)
    if (confirmed.chosen.length > Number(!!first && !isMonth)) return confirmed.chosen
    const day = first ?? today.value
    return [isMonth ? day.slice(0, 7) : day]
  }

  function timeOfCurrent() {
    const { type, current } = rules
    if (type !== 'datetime' || isRangeOfTimes(current) || (typeof current === 'string' && !current.includes(':'))) return undefined
    const moment = readTime(current)
    return moment && [moment.hour(), moment.minute()]
  }

  /**
   * Selects the days (with the time) or the month with which the picker opens, and leaves out days that can't be chosen. Returns the index
   * of the month to show (`monthIndexOf`).
   */
  function restoreChoice() {
    today.value = dayOf(getNow())
    time.value = timeOfCurrent() ?? confirmed.time
    const initial = initialChoice()
    chosen.value = initial.filter(text => !isDisabled(text))
    // Chooses today if the last choice is no longer allowed, for example because it was yesterday.
    if (!chosen.value.length) chosen.value = [today.value.slice(0, initial[0]!.length)]
    return monthIndexOf(chosen.value[0]!)
  }

  function isDisabled(text: string) {
    const now = today.value.slice(0, text.length)
    return (!!rules.noPast && text < now) || (!!rules.noFuture && text > now)
  }

  function chooseDate(text: string) {
    const [first] = chosen.value
    if (isDisabled(text)) return
    if (rules.type === 'dateOfMonth') chosen.value = [text]
    else if (chosen.value.length === 1 && text === first) chosen.value = rules.canCancel ? [] : [text]
    else chosen.value = isRange() && chosen.value.length === 1 ? listDays(first!, text) : [text]
  }

  const rangeText = computed(() => {
    const [first, last] = [chosen.value[0], chosen.value.at(-1)]
    if (!first || !last) return '请选择日期'
    const isThisYear = [first, last].every(day => day.slice(0, 4) === today.value.slice(0, 4))
    const text = (day: Day) => formatTime(day, isThisYear ? 'M月D日' : 'YYYY年M月D日')
    return first === last ? `已选${text(first)}，如需查看多天，请再选一个日期` : `${text(first)}~${text(last)}，共${chosen.value.length}天`
  })

  function proposeRange([first, last]: [Day, Day]) {
    chosen.value = (isRange() ? listDays(first, last) : [first]).filter(day => !isDisabled(day))
    return monthIndexOf(first)
  }

  /** Deselects days that aren't allowed any more, because the picker was open over midnight. Returns whether there were any. */
  function removePastDays() {
    today.value = dayOf(getNow())
    const remaining = chosen.value.filter(text => !isDisabled(text))
    if (remaining.length === chosen.value.length) return false
    chosen.value = remaining
    return true
  }

  /** Returns an error message, or an empty text if the choice is valid. Also deselects days that have passed since the picker opened. */
  function findMistake() {
    const { type, mustHave, maxDays } = rules
    if (removePastDays()) return '所选日期已过，请重新选择'
    const [first, last] = [chosen.value[0], chosen.value.at(-1)]
    if (type === 'datetime' && mustHave) return !first ? '请先选择日期' : !time.value.length ? '请先选择时间' : ''
    if (type !== 'date' || !maxDays || !first || last! <= addDays(first, maxDays)) return ''
    return `最多选择${maxDays < 30 ? `${maxDays}天` : `${Math.floor(maxDays / 30)}个月`}查询`
  }

  /**
   * Stores the choice for the next opening, and returns it as the picker emits it: a list of days or months or, with a time, a text such as
   * "2026/03/09 09:30". An incomplete choice results in an empty list or text. If the choice is invalid, shows an error and returns
   * `undefined`.
   */
  function confirmChoice(): string | string[] | undefined {
    const error = findMistake()
    if (error) return void message.error(error)
    rememberChoice()
    if (rules.type !== 'datetime') return [...chosen.value]
    const [day] = chosen.value
    const moment = time.value.map(twoDigits).join(':')
    return day && moment ? `${day} ${moment}` : ''
  }

  return { chosen, time, today, rangeText, restoreChoice, chooseDate, isDisabled, proposeRange, confirmChoice }
}
