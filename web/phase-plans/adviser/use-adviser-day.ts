import { computed, ref, shallowRef, watch } from 'vue'
import { getDayReport, getPhaseConfig, saveAdviserDayTargets, saveAdviserMonthTargets } from '../calls/phase-reports'
import { getNow } from '@/core/format/clock'
import { dayEnd, dayStart } from '@/core/format/dates'
import { monthOf, monthsBetween } from '@/core/format/month'
import { today } from '@/core/new-day'
import type { AdviserFigures, AdviserSummary, PhaseDimension } from '../records/phase-report'
import { contentOf } from '@/core/request/content-of'
import type { EpochMs, Fen } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import type { BookingStatus } from '@/salon/booking/status'
import { phaseFilter } from '../shared/phases'
import { groupLines } from './group-day'
import type { AdviserChoice } from './use-adviser-choice'

export const periodViews = { month: '月', day: '日' } as const
export type PeriodView = keyof typeof periodViews

export type ItemType = 'reservation' | 'surprise'
export type TargetName = 'CONSUME_TIMES_KPI' | 'CASH_KPI'

/** An adviser's targets and results. `key` identifies the adviser, the shop and the day. */
interface Summary extends AdviserSummary {
  key: string
}

/** Loads an adviser's day: the bookings, and the targets and results of the day and the month. */
export function useAdviserDay({ shop, adviser, beauticians }: Pick<AdviserChoice, 'shop' | 'adviser' | 'beauticians'>) {
  const dimension = ref<PhaseDimension>()
  async function loadDimension() {
    const config = await getPhaseConfig()
      .then(contentOf)
      .catch(() => undefined)
    dimension.value = config?.kpiConfig === 'DISTRIBUTION' ? 'DISTRIBUTION' : 'MANAGE_USER'
  }
  void loadDimension()

  const day = ref<EpochMs>(today.value)
  watch(today, (now, before) => {
    if (dayStart(day.value) === dayStart(before)) day.value = now
  })
  const view = ref<PeriodView>('month')
  const itemType = ref<ItemType>()
  const status = ref<BookingStatus>()
  const chosenPhases = shallowRef<string[]>([])
  const phases = computed(() => phaseFilter(chosenPhases.value, '全部标签'))

  const scope = computed(
    () =>
      shop.value
      && adviser.value && {
        shopId: shop.value.id,
        userId: adviser.value.id,
        startTime: dayStart(day.value),
        endTime: dayEnd(day.value),
      },
  )
  const query = computed(
    () =>
      dimension.value
      && scope.value && {
        optType: dimension.value,
        ...scope.value,
        userIds: beauticians.value.map(({ id }) => id).join() || undefined,
        viTags: phases.value.codes,
        itemType: itemType.value,
        reservationStatus: status.value,
      },
  )
  const { answer, failure, load, loadUnlessRunning, clear } = useLatest(
    (sent: NonNullable<typeof query.value>) => getDayReport(sent).then(contentOf),
    { of: ['plan', 'booking', 'bill', 'customer'], shops: ({ shopId }) => shopId },
  )
  const reload = () => query.value && loadUnlessRunning(query.value)
  watch(
    () => JSON.stringify(query.value),
    () => void (query.value ? load(query.value) : clear()),
    { immediate: true },
  )

  // The latest targets and results. They stay visible while a filter reloads the list, because filters don't affect them.
  const received = shallowRef<Summary>()
  const summaryKey = computed(() => JSON.stringify(scope.value))
  watch(answer, report => {
    const [sums] = report?.otherData ?? []
    if (sums) received.value = { ...sums, key: summaryKey.value }
  })
  const summary = computed(() => (received.value?.key === summaryKey.value ? received.value : undefined))

  const blocks = computed(() => groupLines(answer.value?.data ?? [], dimension.value === 'MANAGE_USER' ? beauticians.value : undefined))

  const figuresOf = ({ monthKpiTarget, dayKpiTarget }: AdviserSummary, shown = view.value): AdviserFigures =>
    (shown === 'month' ? monthKpiTarget : dayKpiTarget) ?? {}
  const figures = computed(() => summary.value && figuresOf(summary.value))
  const canEdit = computed(() => {
    if (!figures.value) return false
    const now = getNow()
    if (view.value === 'day') return dayStart(day.value) >= dayStart(now)
    return figures.value.status === 'NORMAL' && monthsBetween(monthOf(now), monthOf(day.value)) >= 0
  })

  /** Saves one of the adviser's two targets. The server replaces both, so the other one is loaded again and included. */
  const { save: saveTarget } = useSave(async (name: TargetName, value: number | Fen, signal: AbortSignal) => {
    const [asked, shown, known] = [query.value!, view.value, summary.value!]
    const [current = known] = contentOf(await getDayReport(asked))?.otherData ?? []
    if (signal.aborted) return false
    const { consumeTimesKpiTarget = 0, cashKpiTarget = 0 } = figuresOf(current, shown)
    const kpi = { CONSUME_TIMES_KPI: consumeTimesKpiTarget, CASH_KPI: cashKpiTarget, [name]: value }
    const { userId, shopId, startTime } = asked
    return shown === 'month'
      ? saveAdviserMonthTargets({ userId, shopId, kpi, ...monthOf(startTime) })
      : saveAdviserDayTargets({ userId, shopId, kpi, day: startTime })
  })

  return {
    dimension,
    day,
    view,
    itemType,
    status,
    chosenPhases,
    phases,
    blocks,
    summary,
    figures,
    canEdit,
    saveTarget,
    failure,
    reload,
    hasAnswer: computed(() => answer.value !== undefined),
  }
}

export type AdviserDayState = ReturnType<typeof useAdviserDay>
