import { computed, ref } from 'vue'
import { getUserLogsStatus } from '@/core/calls/service-logs'
import { getPositionName } from '@/core/metadata/position-name'
import { useModel } from '@/core/metadata/use-model'
import type { ParamsOf } from '@/core/router/pages'
import { useRows } from '@/kit/requests/use-rows'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import { maxDays, toStaffQuery } from '../staff-period'

export const sorts = [
  { key: 'finishRate', text: '按完成度从高到低' },
  { key: 'taskCount', text: '按任务数从高到低' },
] as const
type SortKey = (typeof sorts)[number]['key']

/** Loads how many of the required service logs each employee has written. */
export function useLogStatistics({ defaultOpt_: choice = {}, startTime_, endTime_ }: Partial<ParamsOf<'logStatistics'>>) {
  const range = useDateRange(() => list.load(), { presetsApply: true, maxDays, defaultRange: today => [today, today] })
  if (startTime_) range.setRange(startTime_, endTime_)

  const sort = ref<SortKey>()
  const list = useRows(
    page =>
      getUserLogsStatus({
        ...toStaffQuery(choice, range, useModel('user').value),
        ...page,
        orderCloums: sort.value ?? null,
        orderSorts: 'DESC',
      }),
    { of: 'log', shops: () => choice.shop?.[0]?.id },
  )

  const staff = computed(() => new Map(useModel('user').value.map(each => [each.id, each])))
  return {
    ...list,
    range,
    sort,
    /** `key` is -1 if the user has closed the menu. */
    sortBy(key: SortKey | -1) {
      if (key === -1 || key === sort.value) return
      sort.value = key
      void list.load()
    },
    rows: computed(() =>
      list.rows.value.map(row => {
        const { name = row.name, avatar = row.avatar, departmentNo, shopId } = staff.value.get(row.id) ?? {}
        const position = row.positionNo && getPositionName(shopId, departmentNo, useModel('position').value, row.positionNo)
        return { ...row, name, avatar, position }
      }),
    ),
  }
}
