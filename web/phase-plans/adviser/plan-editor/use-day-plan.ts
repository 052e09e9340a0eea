import { computed, ref, shallowRef, watch } from 'vue'
import { getDayReport, updateDayLines } from '@/core/calls/phase-reports'
import { confirm } from '@/runtime/confirm'
import { dayEnd, dayStart, daysAgo } from '@/core/format/dates'
import type { DayLine, PhaseDimension } from '@/core/records/phase-report'
import type { StaffUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { message, metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useForm } from '@/kit/requests/use-form'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { whileLoading } from '@/kit/requests/while-loading'
import { afterNextFrame } from '@/runtime/idle'
import type { BookingStatus } from '@/salon/booking/status'
import { phaseFilter } from '../../shared/phases'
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

const isBooked = ({ itemTypes, reservationId, customer }: DayLine) => !!itemTypes?.includes('reservation') && !!reservationId && !!customer
const isSame = (one: PlanDraft, other: PlanDraft) => JSON.stringify(one) === JSON.stringify(other)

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
  const { answer, failure, load } = useLatest(
    (sent: typeof query.value) => getDayReport(sent).then(contentOf), { of: ['plan', 'booking', 'bill', 'customer'] })
  const reload = () => load(query.value)
  watch(() => JSON.stringify(query.value), reload)
  if (scope.known) afterNextFrame(reload)
  else void reload()

  const startQuery = JSON.stringify(query.value)
  const lines = computed(() => answer.value?.data ?? (JSON.stringify(query.value) === startQuery ? scope.known : undefined) ?? [])
  const daysPast = computed(() => daysAgo(day.value, metadata.getTs()))
  const canPlan = (line: DayLine) => daysPast.value <= 0 && isBooked(line)

  /** Returns the employee for whom a plan is saved: the adviser when planning a customer's bookings, otherwise the beautician. */
  const plannerOf = ({ userId }: DayLine) => (scope.customerId ? scope.adviser.id : userId)

  /** The bookings with changed plans, by id. They are kept here, because a filter can remove them from the list. */
  const edited = new Map<Id, DayLine>()

  /** The form contains only the changed plans, by the booking's id, so that the other plans show colleagues' changes. */
  const form = useForm({
    start: () => ({ changes: {} as Record<Id, PlanDraft> }),
    validate({ changes }) {
      const amounts = Object.values(changes).flatMap(({ items, serviceItems, purchaseKpi = 0, kpi = 0 }) =>
        [purchaseKpi, kpi, ...[...items, ...serviceItems].map(({ amount = 0 }) => amount)])
      return amounts.some(amount => amount < 0 || amount > maxAmount) && '金额必须在0到99999999.99元之间'
    },
    async send({ changes }) {
      // Without a filter, a booking that is missing in the list no longer exists. Its plan isn't saved then.
      const isFiltered = !!(status.value || phases.value.codes)
      const changed = [...edited.values()].filter(({ reservationId }) =>
        changes[reservationId!] && (isFiltered || lines.value.some(line => line.reservationId === reservationId)))
      const isAnyGone = changed.length < Object.keys(changes).length
      if (isAnyGone) message.showToast({ title: '有预约已取消或改约，其计划未保存' })
      const last = changed.at(-1)
      if (!last) return !isAnyGone
      const batchList = changed.map(line => toSavedLine(line, changes[line.reservationId!]!, plannerOf(line)))
      return updateDayLines({
        ...(scope.customerId
          ? { optType: 'batchSaveByCustomer', customerId: scope.customerId }
          : { optType: 'batchSaveByUser', userId: last.userId }),
        day: day.value, shopId: scope.shopId, batchList,
      })
    },
    close,
    leaveQuestion: { content: '修改内容未保存，确认退出吗？', confirmText: '确定' },
  })
  const { draft, isChanged, restart, confirmLeave } = form

  // The plans of unchanged bookings. They are cached, because with new objects each key press would render all bookings.
  const cachedPlans = new WeakMap<DayLine, PlanDraft>()
  function cachedPlanOf(line: DayLine) {
    const plan = cachedPlans.get(line) ?? draftOf(line)
    cachedPlans.set(line, plan)
    return plan
  }
  const planOf = (line: DayLine) => draft.value.changes[line.reservationId!] ?? cachedPlanOf(line)

  /** Changes a booking's plan. If items change, their total becomes the target. */
  function edit(line: DayLine, change: Partial<PlanDraft>) {
    const next = { ...planOf(line), ...change }
    if (change.items) next.purchaseKpi = totalOf(next.items)
    if (change.serviceItems) next.kpi = totalOf(next.serviceItems)
    const { changes } = draft.value
    edited.set(line.reservationId!, line)
    if (isSame(next, cachedPlanOf(line))) delete changes[line.reservationId!]
    else changes[line.reservationId!] = next
  }

  // Removes changes that the server already has. The response to saving them may have been lost.
  watch(lines, stored => form.updateInput(({ changes }) => {
    for (const line of stored) {
      const change = changes[line.reservationId!]
      if (change && isSame(change, cachedPlanOf(line))) delete changes[line.reservationId!]
    }
  }))

  /** Asks whether to discard unsaved changes, and then calls `apply`, which selects other bookings. */
  async function selectBookings(apply: () => void) {
    if (!(await confirmLeave({ content: '修改内容未保存，确认切换吗？', confirmText: '切换' }))) return
    restart()
    apply()
  }

  async function discard() {
    if (isChanged() && (await confirm({ content: '确认放弃所有修改吗？', confirmText: '放弃' }))) restart()
  }

  const { save: refreshPhases } = useSave(
    () => whileLoading(updateDayLines({
      optType: 'updateViTags',
      day: day.value,
      shopId: scope.shopId,
      updateList: lines.value.filter(isBooked).map(line => ({ userId: plannerOf(line), reservationId: line.reservationId!, customerId: line.customer!.id })),
    })),
    () => message.showToast({ title: '更新成功', icon: 'success' }),
  )

  return {
    ...form, day, beauticianId, status, chosenPhases, phases, lines, canPlan, planOf, edit, selectBookings, discard, refreshPhases, failure, reload,
    hasAnswer: computed(() => !!answer.value),
    canSave: computed(() => lines.value.some(canPlan) || Object.keys(draft.value.changes).length > 0),
    canRefresh: computed(() => daysPast.value <= 1),
  }
}
