import { computed, ref, shallowRef, watch } from 'vue'
import { getNow } from '@/core/format/clock'
import { isSameJson } from '@/core/json'
import { getDayReport, updateDayLines } from '../../calls/phase-reports'
import { dayEnd, dayStart, daysAgo } from '@/core/format/dates'
import type { DayLine, PhaseDimension } from '../../records/phase-report'
import type { StaffUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useForm } from '@/kit/requests/use-form'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import { afterNextFrame } from '@/runtime/idle'
import type { BookingStatus } from '@/salon/booking/status'
import { phaseFilter } from '../../shared/phases'
import { lineKey } from '../group-day'
import { draftOf, toSavedLine, totalOf, type PlanDraft } from './drafts'

export interface DayPlanScope {
  dimension: PhaseDimension
  shopId: Id
  adviser: StaffUser
  startDay: EpochMs
  startStatus?: BookingStatus
  startPhases: string[]
  /** Set when planning the bookings of a beautician. Otherwise `customerId` is set. */
  beauticianId?: Id
  customerId?: Id
  /** Bookings that are already loaded. They are shown until the response with the current ones arrives. */
  known?: DayLine[]
}

/** The highest amount that the server accepts, in fen. */
const maxAmount = 9_999_999_999

/** Whether the customer has a booking for the day. Only then can a plan be saved. */
const isBooked = ({ itemTypes, reservationId, customer }: DayLine) => !!itemTypes?.includes('reservation') && !!reservationId && !!customer
const toPlan = (line: DayLine) => ({ id: lineKey(line), ...draftOf(line) })

/** Loads and edits the plans for the bookings of a beautician or customer on a day. All changed plans are saved together. */
export function useDayPlan(scope: DayPlanScope, close: () => unknown) {
  const day = ref(scope.startDay)
  const beauticianId = ref(scope.beauticianId)
  const status = ref(scope.startStatus)
  const chosenPhases = shallowRef(scope.startPhases)
  const phases = computed(() => phaseFilter(chosenPhases.value, '全部标签'))

  const query = computed(() => ({
    optType: scope.dimension,
    shopId: scope.shopId,
    userId: scope.adviser.id,
    userIds: beauticianId.value?.toString(),
    customerIds: scope.customerId?.toString(),
    startTime: dayStart(day.value),
    endTime: dayEnd(day.value),
    viTags: phases.value.codes,
    reservationStatus: status.value,
  }))
  const { answer, failure, load } = useLatest((sent: typeof query.value) => getDayReport(sent).then(contentOf), {
    of: ['plan', 'booking', 'bill', 'customer'],
    shops: ({ shopId }) => shopId,
  })
  const reload = () => load(query.value)
  watch(() => JSON.stringify(query.value), reload)
  if (scope.known) afterNextFrame(reload)
  else void reload()

  const startQuery = JSON.stringify(query.value)
  const lines = computed(() => answer.value?.data ?? (JSON.stringify(query.value) === startQuery ? scope.known : undefined) ?? [])
  const daysPast = computed(() => daysAgo(day.value, getNow()))
  const canPlan = (line: DayLine) => daysPast.value <= 0 && isBooked(line)

  /**
   * Returns the employee for whom a booking's plan is saved: the adviser if the page shows a single customer, otherwise the booking's
   * employee.
   */
  const plannerOf = ({ userId }: DayLine) => (scope.customerId ? scope.adviser.id : userId)

  /** The day's bookings, loaded again right before saving. */
  let current: DayLine[] = []
  /** Whether some of the changed plans couldn't be saved, because their bookings were cancelled or moved. */
  let isAnyGone = false
  const showGone = () => message.error('部分预约已取消或改期，对应的计划未保存')

  const form = useForm({
    start: () => ({ plans: lines.value.map(toPlan) }),
    async latest() {
      // Loads the day without filters, because a booking whose plan the user has changed may no longer match them.
      current = contentOf(await getDayReport({ ...query.value, viTags: undefined, reservationStatus: undefined }))?.data ?? []
      return { plans: current.map(toPlan) }
    },
    validate({ plans }) {
      const amounts = plans.flatMap(({ items, serviceItems, purchaseKpi = 0, kpi = 0 }) => [
        purchaseKpi,
        kpi,
        ...[...items, ...serviceItems].map(({ amount = 0 }) => amount),
      ])
      return amounts.some(amount => amount < 0 || amount > maxAmount) && '金额必须在0到99999999.99元之间'
    },
    async send({ plans }) {
      const found = plans.map(plan => ({ plan, line: current.find(line => lineKey(line) === plan.id) }))
      isAnyGone = found.some(({ line }) => !line)
      const changed = found.flatMap(({ plan, line }) => (line && !isSameJson(plan, toPlan(line)) ? { plan, line } : []))
      const last = changed.at(-1)
      if (!last && isAnyGone) showGone()
      if (!last) return !isAnyGone
      const batchList = changed.map(({ plan, line }) => toSavedLine(line, plan, plannerOf(line)))
      return updateDayLines({
        ...(scope.customerId
          ? { optType: 'batchSaveByCustomer', customerId: scope.customerId }
          : { optType: 'batchSaveByUser', userId: last.line.userId }),
        day: day.value,
        shopId: scope.shopId,
        batchList,
      })
    },
    onSaved: () => (isAnyGone ? showGone() : message.showToast({ title: '保存成功', icon: 'success' })),
    close,
    leaveQuestion: { content: '修改内容未保存，确认退出吗？', confirmText: '确定' },
  })
  const { draft, isChanged, restart, confirmLeave } = form

  const planOf = (line: DayLine): PlanDraft => draft.value.plans.find(({ id }) => id === lineKey(line)) ?? draftOf(line)

  /** Changes a booking's plan in the form. If items change, their total becomes the target. */
  function edit(line: DayLine, change: Partial<PlanDraft>) {
    const plan = Object.assign(planOf(line), change)
    if (change.items) plan.purchaseKpi = totalOf(change.items)
    if (change.serviceItems) plan.kpi = totalOf(change.serviceItems)
  }

  async function selectBookings(apply: () => void) {
    if (!(await confirmLeave({ content: '修改内容未保存，确认切换吗？', confirmText: '切换' }))) return
    restart()
    apply()
  }

  async function discard() {
    if (isChanged() && (await confirmLeave({ content: '确认放弃所有修改吗？', confirmText: '放弃' }))) restart()
  }

  /** Copies the customers' current phases into the plans of the bookings. */
  const { save: refreshPhases } = useSave(
    () =>
      whileSaving(
        updateDayLines({
          optType: 'updateViTags',
          day: day.value,
          shopId: scope.shopId,
          updateList: lines.value
            .filter(isBooked)
            .map(line => ({ userId: plannerOf(line), reservationId: line.reservationId!, customerId: line.customer!.id })),
        }),
      ),
    () => message.showToast({ title: '更新成功', icon: 'success' }),
  )

  return {
    ...form,
    day,
    beauticianId,
    status,
    chosenPhases,
    phases,
    lines,
    canPlan,
    planOf,
    edit,
    selectBookings,
    discard,
    refreshPhases,
    failure,
    reload,
    hasAnswer: computed(() => !!answer.value),
    canSave: computed(() => lines.value.some(canPlan) || isChanged()),
    canRefresh: computed(() => daysPast.value <= 1),
  }
}
