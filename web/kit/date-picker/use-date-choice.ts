import { computed, ref, watch } from 'vue'
import { formatTime, readTime, type Time } from '@/core/format/dates'
import { message } from '@/core/services'
import { addDays, dayText, daysBetween, monthOf, monthText, type Day } from './calendar'

export type DateType = 'date' | 'datetime' | 'dateOfMonth'

export interface DateRules {
  type: DateType
  /** One day instead of a range. */
  singleSelect: boolean
  /** A second tap on a day drops it. */
  canCancel: boolean
  /** What is chosen when the picker opens. */
  current?: Time | { start?: Time; end?: Time }
  /** Other than 0: no day, or month, before the present one; or none after it. */
  DisabledTime?: number
  DisabledFutureTime?: number
  /** The longest range, in days from its first to its last. */
  maxDays: number
  /** With a time: both must be chosen. */
  isCheckNull: boolean
}

/** A picker that the page tells nothing opens on the day the app was started. */
const startOfApp = performance.timeOrigin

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

  const isRange = () => rules.type === 'date' && !rules.singleSelect
  const keep = () => void (confirmed = { chosen: chosen.value, time: time.value })

  const current = computed(() => {
    const { current } = rules
    const [start, end] = isPair(current) ? [current.start, current.end] : [current]
    const given = readTime(start)
    return { first: textOf(given ?? startOfApp), last: end && isRange() ? textOf(end) : undefined, isGiven: !!given }
  })

  function forget() {
    chosen.value = []
    keep()
  }

  // The page has moved on to other days since the last choice.
  watch(current, ({ first }) => {
    if (!confirmed.chosen.some(one => first.startsWith(one))) confirmed.chosen = []
  })
  watch(
    () => rules.singleSelect,
    single => single && Math.max(chosen.value.length, confirmed.chosen.length) > 1 && forget(),
  )

  /** Begins with what was confirmed last, or with what the page holds. Answers the month to show, by its number. */
  function start() {
    const { first, last, isGiven } = current.value
    const isMonth = rules.type === 'dateOfMonth'
    today.value = textOf(Date.now())
    time.value = confirmed.time
    if (last) chosen.value = daysBetween(first, last)
    else if (confirmed.chosen.length > Number(isGiven && !isMonth)) chosen.value = confirmed.chosen
    else chosen.value = [isMonth ? first.slice(0, 7) : first]
    return monthOf(chosen.value[0]!)
  }

  function isOff(text: string) {
    const now = today.value.slice(0, text.length)
    return (!!rules.DisabledTime && text < now) || (!!rules.DisabledFutureTime && text > now)
  }

  function tap(text: string) {
    const [first] = chosen.value
    if (isOff(text)) return
    if (rules.type === 'dateOfMonth') chosen.value = [text]
    else if (chosen.value.length === 1 && text === first) chosen.value = rules.canCancel ? [] : [text]
    else chosen.value = isRange() && chosen.value.length === 1 ? daysBetween(first!, text) : [text]
  }

  /** Takes over what the page chooses. Answers the month to show, by its number. */
  function set(...given: (string | undefined)[]): number {
    const patterns = {
      date: /^(\d{4})\/(\d\d?)\/(\d\d?)$/,
      datetime: /^(\d{1,4})\/(\d\d?)\/(\d\d?) (\d\d?):(\d\d?)$/,
      dateOfMonth: /^(\d{4})\/(\d\d?)$/,
    }
    const texts = given.filter(text => text !== undefined)
    const read = texts.map(text => patterns[rules.type].exec(text)?.slice(1).map(Number))
    const [first, last = first] = read
    if (!first || read.includes(undefined) || read.length > (isRange() ? 2 : 1)) throw new Error('error params')

    // A day that its month doesn't have becomes one of the next.
    const dayOf = ([year = 0, month = 0, day = 0]: number[]) => addDays(dayText(year, month, day), 0)
    chosen.value = rules.type === 'dateOfMonth' ? [monthText(first[0]!, first[1]!)] : daysBetween(dayOf(first), dayOf(last!))
    if (rules.type === 'datetime') time.value = first.slice(3)
    return monthOf(chosen.value[0]!)
  }

  /** What keeps the choice from being taken, in words. */
  function refusal() {
    const { type, isCheckNull, maxDays } = rules
    const [first, last] = [chosen.value[0], chosen.value.at(-1)]
    if (type === 'datetime' && isCheckNull) return !first ? '请先选择日期' : !time.value.length ? '请先选择时间' : ''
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

  return { chosen, time, today, current, start, keep, forget, tap, isOff, set, confirm }
}
