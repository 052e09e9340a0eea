import { computed, ref, shallowRef, watch } from 'vue'
import { changePlanStatus, saveMonthPlan, type PlanKey } from '../calls/phase-plans'
import { isSameMonth, type Month } from '@/core/format/month'
import { copyOf } from '@/core/format/values'
import type { Customer } from '@/core/records/customer'
import type { MonthPlan, PlanTargets } from '../records/phase-plan'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { planKpis } from '../shared/plan-kpis'
import { loadMonth } from './load-month'
import { choosePlanCustomers, toPlannedCustomer, toSavedLines, type PlannedCustomer } from './plan-customers'
import type { PlanSubject } from './use-beautician'

export function useMonthPlan({ beautician, adviser, isApproval, planId }: PlanSubject, month: () => Month) {
  /** The plan that was withdrawn last, which the beautician can continue. */
  let withdrawn: MonthPlan | undefined
  const {
    answer: state,
    failure,
    load,
  } = useLatest(
    (key: PlanKey) => loadMonth(key, { planId, isApproval, withdrawn: withdrawn && isSameMonth(withdrawn, key) ? withdrawn : undefined }),
    { of: 'plan' },
  )
  const { id: userId, shopId, departmentNo } = beautician
  const reload = () => load({ userId, shopId, departmentNo, ...month() })
  watch(month, reload, { immediate: true })

  const isEditable = computed(() => !!state.value && !state.value.plan && !state.value.isOver && !isApproval)
  const lines = computed(() => state.value?.lines ?? [])

  /** The month's targets as entered. They don't change when the plan is reloaded. */
  const targets = ref<Partial<PlanTargets>>({})
  let savedTargets = ''
  /** The month that `targets` belongs to; `undefined` if the month can't be planned. */
  const edited = shallowRef<Month>()
  let earlier: PlannedCustomer[] | undefined
  const seen = new Map<Id, PlannedCustomer>()
  const onPlannedPages = new Map<Id, PlannedCustomer>()

  watch(
    state,
    now => {
      if (!now) return
      if (!isEditable.value) return void (edited.value = undefined)
      if (edited.value && isSameMonth(edited.value, now.month)) return
      edited.value = now.month
      targets.value = Object.fromEntries(planKpis.map(({ key }) => [key, now.draft?.[key]?.target || undefined]))
      // The targets of a withdrawn plan count as unsaved, because the server no longer returns that plan.
      savedTargets = withdrawn && now.draft === withdrawn ? '{}' : JSON.stringify(targets.value)
      earlier = now.isContinued ? copyOf([...(now.draft?.status === 'NORMAL' ? [] : (now.draft?.details ?? [])), ...now.lines]) : undefined
      seen.clear()
      onPlannedPages.clear()
    },
    { flush: 'sync' },
  )

  const add = (to: Map<Id, PlannedCustomer>, customers: readonly Customer[]) =>
    customers.forEach(each => to.set(each.id, toPlannedCustomer(each)))

  function sendPlan(status: 'NORMAL' | 'SUBMIT') {
    const { year, month } = state.value!.month
    const kpi = Object.fromEntries(planKpis.map(({ key }) => [key, targets.value[key] ?? 0])) as unknown as PlanTargets
    const customers = choosePlanCustomers({
      earlier,
      seen: [...seen.values()],
      onPlannedPages: [...onPlannedPages.values()],
      lines: lines.value,
    })
    return saveMonthPlan({
      year,
      month,
      userId,
      shopId,
      departmentNo,
      type: 'SECOND',
      kpi,
      details: toSavedLines(customers, lines.value),
      status,
      adviserId: adviser!.id,
    })
  }
  const { save: send, saving } = useSave(sendPlan)

  /** Tells the beautician that no adviser is assigned. Without one, nobody could approve the plan. */
  const showMissingAdviser = () =>
    message.showToast({ title: `您当前还未分配${metadata.getPositionByShopId('FIRST', shopId) || '顾问'}，请分配后再试` })

  /** Saves the plan as a draft ("NORMAL"), or submits it. Returns whether that succeeded. */
  async function save(status: 'NORMAL' | 'SUBMIT') {
    if (!isEditable.value) return false
    if (!adviser) {
      showMissingAdviser()
      return false
    }
    const sent = JSON.stringify(targets.value)
    const isSaved = await send(status)
    if (isSaved) savedTargets = sent
    return isSaved
  }

  const { save: change, saving: deciding } = useSave((plan: MonthPlan, status: 'FINALIZE' | 'REFUSE' | 'CANCEL', refuseReason?: string) =>
    changePlanStatus({ ...plan, status, ...(refuseReason && { refuseReason }) }),
  )

  async function withdraw(plan: MonthPlan) {
    // Remembers the plan before sending, because it may be withdrawn even if the response gets lost.
    withdrawn = plan
    return change(plan, 'CANCEL')
  }

  return {
    state,
    failure,
    reload,
    isEditable,
    lines,
    targets,
    saving,
    deciding,
    showMissingAdviser,
    rememberSeen: (customers: readonly Customer[]) => add(seen, customers),
    rememberPlannedPage: (customers: readonly Customer[]) => add(onPlannedPages, customers),
    save,
    approve: (plan: MonthPlan) => change(plan, 'FINALIZE'),
    refuse: (plan: MonthPlan, reason: string) => change(plan, 'REFUSE', reason),
    withdraw,
    /**
     * Whether the month's targets have unsaved changes. They are saved with the whole plan; plans for single customers are saved
     * immediately.
     */
    hasUnsavedTargets: () => isEditable.value && JSON.stringify(targets.value) !== savedTargets,
    /** Whether the plan contains anything that can be saved or submitted. */
    hasInput: () => isEditable.value && (lines.value.length > 0 || Object.values(targets.value).some(Boolean)),
  }
}
export type MonthPlanState = ReturnType<typeof useMonthPlan>
