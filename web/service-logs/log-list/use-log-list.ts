import { computed, shallowRef, watch } from 'vue'
import { getWaitLogs } from '@/core/calls/service-logs'
import { dayEnd, dayStart } from '@/core/format/dates'
import { withUnit } from '@/core/format/values'
import type { Models } from '@/core/metadata/models'
import type { WaitLogs } from '@/core/records/service-log'
import type { SignedInUser } from '@/core/records/staff'
import type { ParamsOf } from '@/core/router/pages'
import { today } from '@/core/new-day'
import { metadata, router } from '@/core/services'
import { useRows } from '@/kit/requests/use-rows'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import { shopsFor, startSelection, type ShopBarSelection } from '@/salon/shop-bar/start-selection'
import { maxDays, toStaffQuery } from '../staff-period'
import { selectInitialStaff, selectUserByDefault } from './initial-staff'

/** Loads the service logs that a shop's employees have written in a period, and the numbers of written and missing logs. */
export function useLogList({ shopId }: ParamsOf<'serviceLog'>) {
  const models = shallowRef<Models<'shop' | 'department' | 'position' | 'user'>>({})
  const user = shallowRef<SignedInUser>({})
  const selection = shallowRef<ShopBarSelection>()

  async function loadSelection() {
    models.value = await metadata.get(['shop', 'department', 'position', 'user'])
    user.value = await metadata.getUser()
    const assigned = metadata.getShopAssigned()
    const start = startSelection({ shops: shopsFor(models.value.shop, assigned), assigned, user: user.value, wanted: shopId })
    selection.value = selectInitialStaff(start ?? { shop: [], department: [], user: [] }, user.value, models.value.user)
  }

  const range = useDateRange(() => list.load(), { presetsApply: true, maxDays })
  range.setRange(today.value)
  watch(today, (now, before) => {
    if (range.startTime.value === dayStart(before) && range.endTime.value === dayEnd(before)) range.setRange(now)
  })

  const query = computed(() => toStaffQuery(selection.value ?? {}, range, models.value.user))
  const status = shallowRef<{ of: typeof query.value } & NonNullable<WaitLogs['logFillStatus']>>()
  const list = useRows(
    async page => {
      if (!selection.value) await loadSelection()
      const sent = query.value
      const reply = await getWaitLogs({ ...sent, ...page })
      const { logs, logFillStatus } = reply.content ?? {}
      if (reply.content && sent === query.value) status.value = { of: sent, ...logFillStatus }
      return { ...reply, content: logs }
    },
    { pageSize: 10, of: ['log', 'customer'], shops: () => query.value.shopId },
  )

  /** Loads the logs of the selected shop and employees. Users who serve customers see their own logs if they select no employees. */
  function changeSelection(chosen: ShopBarSelection) {
    selection.value = selectUserByDefault(chosen, user.value)
    void list.load()
  }

  function openMissingLogs() {
    const { shop = [], user: chosen = [] } = selection.value ?? {}
    const { userIds, startTime, endTime } = query.value
    const ids = userIds ?? models.value.user?.filter(({ shopId }) => shopId === shop[0]?.id).map(({ id }) => id) ?? []
    return router.push({
      name: 'logFill',
      params: {
        userName_: chosen.length === 1 ? chosen[0]!.name : undefined,
        defaultOpt_: { shop, user: ids.map(id => ({ id })) },
        startTime_: startTime,
        endTime_: endTime,
      },
    })
  }

  return {
    ...list,
    models,
    user,
    selection,
    changeSelection,
    range,
    figures: computed(() => {
      const known = status.value
      if (known?.of !== query.value) return
      return [
        { key: 'waitCount', name: '待填写', value: withUnit(known.waitCount), onTap: known.waitCount ? openMissingLogs : undefined },
        { key: 'finishCount', name: '已填写', value: withUnit(known.finishCount) },
        { key: 'finishRate', name: '完成率', value: withUnit(known.finishRate, '%') },
      ]
    }),
  }
}
