import { computed, ref } from 'vue'
import { formatDateRangeLabel } from '@/core/format/date-labels'
import { dayEnd, dayStart, type Time } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'
import type { DatePreset } from './presets'

interface Options {
  /** A preset is taken at once, without "确认". */
  presetsApply?: boolean
  /** The most days between the first and the last; 0 for any. */
  maxDays?: number
  /** The first and the last day that no day at all stands for. Without them "确认" changes nothing then. */
  usual?: readonly [Time, Time]
}

/**
 * The days a page speaks of, and their choice:
 *
 *     const { startTime, endTime, label, isOpen, picker } = useDateRange(reload)
 *     <button @click="isOpen = true">{{ label }}</button>
 *     <a-date-picker v-model:show="isOpen" v-bind="picker" />
 */
export function useDateRange(changed?: () => void, { presetsApply = false, maxDays = 0, usual }: Options = {}) {
  const isOpen = ref(false)
  /** The first millisecond of the first day and the last one of the last; 0 while nothing is chosen. */
  const startTime = ref<EpochMs>(0)
  const endTime = ref<EpochMs>(0)
  const isChosen = () => startTime.value > 0

  function choose(first: Time, last = first) {
    startTime.value = dayStart(first)
    endTime.value = dayEnd(last)
  }

  return {
    isOpen, startTime, endTime, choose,
    /** In a few letters. */
    label: computed(() => (isChosen() ? formatDateRangeLabel(startTime.value, endTime.value) : '')),
    picker: computed(() => ({
      range: true,
      presetsApply,
      maxDays,
      presets: ['今天', '昨天', '本月', '上月'] satisfies DatePreset[],
      current: isChosen() ? { start: startTime.value, end: endTime.value } : undefined,
      onOkClick([first, ...others]: readonly string[]) {
        if (first) choose(first, others.at(-1))
        else if (usual) choose(...usual)
        else return
        changed?.()
      },
    })),
  }
}
