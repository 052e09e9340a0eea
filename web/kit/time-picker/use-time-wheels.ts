import { computed, ref, shallowRef } from 'vue'
import type { OfferedHour, TimeOfDay } from './times'

const sixty = (unit: string) => Array.from({ length: 60 }, (_, place) => place + unit)

/** The wheels for a time of day: their texts (`columns`), the chosen rows, and the time that these stand for. */
export function useTimeWheels(options: { withSeconds?: boolean; pastMidnight?: boolean }) {
  const offered = shallowRef<OfferedHour[]>([])
  const hour = ref(0)
  const minute = ref(0)
  const second = ref(0)
  const day = ref(0)

  const minutes = computed(() => offered.value.find(one => one.hour === hour.value)?.minutes ?? [])
  const columns = computed(() => [
    offered.value.map(one => `${one.hour}时`),
    minutes.value.map(one => `${one}分`),
    ...(options.withSeconds ? [sixty('秒')] : []),
    ...(options.pastMidnight ? [['当日', '次日']] : []),
  ])

  const rows = computed({
    get: () => [
      offered.value.findIndex(one => one.hour === hour.value),
      minutes.value.indexOf(minute.value),
      ...(options.withSeconds ? [second.value] : []),
      ...(options.pastMidnight ? [day.value] : []),
    ],
    set([hourRow = 0, minuteRow = 0, ...rest]) {
      const turned = offered.value[hourRow]
      if (!turned) return
      const chosen = minutes.value[minuteRow] ?? 0
      hour.value = turned.hour
      minute.value = turned.minutes.includes(chosen) ? chosen : (turned.minutes.find(one => one > chosen) ?? turned.minutes.at(-1)!)
      if (options.withSeconds) second.value = rest.shift() ?? 0
      if (options.pastMidnight) day.value = rest.shift() ?? 0
    },
  })

  /**
   * Sets the offered times and chooses `wanted`. If `wanted` isn't offered, chooses the first time of its hour or, if there is none, the
   * first time of all, but keeps the seconds and the day of `wanted`.
   */
  function offer(times: OfferedHour[], wanted: TimeOfDay) {
    offered.value = times
    const found = times.find(one => one.hour === wanted.hour) ?? times[0]
    hour.value = found?.hour ?? 0
    minute.value = found?.hour === wanted.hour && found.minutes.includes(wanted.minute) ? wanted.minute : (found?.minutes[0] ?? 0)
    second.value = wanted.second ?? 0
    day.value = Number(!!wanted.isNextDay)
  }

  const time = computed<TimeOfDay | undefined>(() =>
    offered.value.length ? { hour: hour.value, minute: minute.value, second: second.value, isNextDay: day.value === 1 } : undefined,
  )

  return { columns, rows, offer, time }
}
