import { computed, ref, watch } from 'vue'
import { formatDateRangeLabel } from '@/core/format/date-labels'
import { dayEnd, dayLength, dayStart, periodOf, type Time } from '@/core/format/dates'
import { today } from '@/core/new-day'
import type { EpochMs } from '@/core/wire'
import type { DatePreset } from './presets'

interface Options {
  /** Whether a tap on a named range such as 本月 also confirms it. */
  presetsApply?: boolean
  /** Maximum length of the range in days. 0 means no limit. */
  maxDays?: number
  presets?: readonly DatePreset[]
  /**
   * Returns the initial range on a day. It is also applied when "确认" is tapped without a chosen day, and moves on after midnight if
   * the user hasn't chosen another range.
   */
  defaultRange?: (today: EpochMs) => readonly [Time, Time]
}

/**
 * A page's date range with its label and its date picker. Without a `defaultRange`, nothing is chosen at first, and `startTime` is 0.
 * `onChange` is called when the user has chosen another range, or when the default range moves on after midnight.
 *
 *     const range = useDateRange(reload)
 *     <range-button :range="range" />
 */
export function useDateRange(
  onChange?: () => void,
  { presetsApply = false, maxDays = 0, presets = ['today', 'yesterday', 'thisMonth', 'lastMonth'], defaultRange }: Options = {},
) {
  const isOpen = ref(false)
  /** The first and last millisecond of the range; 0 if nothing is chosen. */
  const startTime = ref<EpochMs>(0)
  const endTime = ref<EpochMs>(0)
  const isChosen = () => startTime.value > 0

  /** Changes the range without calling `onChange`. */
  function setRange(first: Time, last = first) {
    startTime.value = dayStart(first)
    endTime.value = dayEnd(last)
  }

  if (defaultRange) {
    setRange(...defaultRange(today.value))
    watch(today, (now, before) => {
      const [first, last] = defaultRange(before)
      if (startTime.value !== dayStart(first) || endTime.value !== dayEnd(last)) return
      setRange(...defaultRange(now))
      onChange?.()
    })
  }

  function showMonth() {
    const { start, end } = periodOf('month', today.value)
    setRange(start, end)
    onChange?.()
  }

  return {
    isOpen,
    startTime,
    endTime,
    setRange,
    isOneDay: computed(() => isChosen() && endTime.value - startTime.value < dayLength),
    showMonth,
    label: computed(() => (isChosen() ? formatDateRangeLabel(startTime.value, endTime.value) : '')),
    picker: computed(() => ({
      range: true,
      presetsApply,
      maxDays,
      presets,
      current: isChosen() ? { start: startTime.value, end: endTime.value } : undefined,
      onOkClick([first, ...others]: readonly string[]) {
        if (first) setRange(first, others.at(-1))
        else if (defaultRange) setRange(...defaultRange(today.value))
        else return
        onChange?.()
      },
    })),
  }
}
