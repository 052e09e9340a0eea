import { nextTick, ref } from 'vue'
import { applyDatePreset, formatDateRangeLabel, type PresetPicker } from '@/core/format/date-labels'
import { dayEnd, dayStart, formatTime, type Time } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'

const dateFooterBtns = ['今天', '昨天', '本月', '上月']

const textOf = (time: Time) => formatTime(time, 'YYYY/MM/DD')

/**
 * The days a page speaks of, chosen in an `a-date-picker`: bind its `footerBtn`, `visible` and `current` to what this
 * returns, `footerBtnClick` to `footerBtnCick`, and `ok-click` to `getCurrentDate` with the page's reload.
 */
export function useDate() {
  const showDatePicker = ref(false)
  /** What the calendar opens with: one day, or the first and the last as texts. */
  const curDate = ref<EpochMs | { start: string; end: string }>(Date.now())
  /** The chosen days in a few letters. */
  const dateArea = ref('')
  /** The first millisecond of the first day and the last one of the last; 0 while nothing is chosen. */
  const startTime = ref<EpochMs>(0)
  const endTime = ref<EpochMs>(0)
  let calendar: PresetPicker | undefined

  const convertDateRes = (start: Time, end?: Time) => void (dateArea.value = formatDateRangeLabel(start, end))

  async function asyncDate(picker: PresetPicker, start: string, end?: string) {
    await nextTick()
    picker.setDate(start, end)
  }

  /** Begins with days the page knows already. The picker it is given is the one that the presets are set on. */
  async function initDatePicker(picker: PresetPicker | undefined, { d1, d2 }: { d1: EpochMs; d2?: EpochMs }) {
    await nextTick()
    startTime.value = d1
    endTime.value = d2 || dayEnd(d1)
    if (picker) {
      calendar = picker
      await asyncDate(picker, textOf(d1), d2 ? textOf(d2) : undefined)
    }
    convertDateRes(d1, d2)
  }

  async function footerBtnCick(index: number) {
    await nextTick()
    if (calendar && dateFooterBtns[index]) applyDatePreset({ index, datePicker: calendar })
  }

  /** Takes over the days confirmed in the calendar, and lets the page load what belongs to them. */
  function getCurrentDate(days: readonly string[], reload?: () => void) {
    const [first, last] = [days[0], days.at(-1)]
    if (!first || !last) return
    startTime.value = dayStart(first)
    endTime.value = dayEnd(last)
    curDate.value = days.length > 1 ? { start: first, end: last } : startTime.value
    void initDatePicker(undefined, { d1: startTime.value, d2: endTime.value })
    reload?.()
  }

  const pickDate = () => void (showDatePicker.value = true)

  return {
    dateFooterBtns, showDatePicker, curDate, dateArea, startTime, endTime,
    initDatePicker, convertDateRes, asyncDate, footerBtnCick, getCurrentDate, pickDate,
  }
}
