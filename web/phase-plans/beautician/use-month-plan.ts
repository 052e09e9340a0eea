import { computed, ref, shallowRef, watch } from 'vue'
import { changePlanStatus, saveMonthPlan, type PlanKey } from '@/core/calls/phase-plans'
import { isSameMonth, type Month } from '@/core/format/month'
import { copyOf } from '@/core/format/values'
import type { Customer } from '@/core/records/customer'
import type { MonthPlan, PlanTargets } from '@/core/records/phase-plan'
import type { StaffUser } from '@/core/records/staff'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { planKpis } from '../shared/plan-kpis'
import { loadMonth } from './load-month'
import { choosePlanCustomers, toPlannedCustomer, toSavedLines, type PlannedCustomer } from './plan-customers'

interface Subject {
  beautician: StaffUser
  /** The adviser who approves the plan. */
  adviser?: StaffUser
  /** Whether the user decides about the plan of another employee, which a notification has named. */
  isApproval: boolean
  planId?: Id
}

/** A beautician's plan of a month, with everything that can be done with it. */
export function useMonthPlan({ beautician, adviser, isApproval, planId }: Subject, month: () => Month) {
  /** The plan that was withdrawn last, to go on with it. */
  let withdrawn: MonthPlan | undefined
  const { answer: state, failure, load } = useLatest((key: PlanKey) =>
    loadMonth(key, { planId, isApproval, withdrawn: withdrawn && isSameMonth(withdrawn, key) ? withdrawn : undefined }), { of: 'plan' })
  const { id: userId, shopId, departmentNo } = beautician
  const reload = () => load({ userId, shopId, departmentNo, ...month() })
  watch(month, reload, { immediate: true })

  const isEditable = computed(() => !!state.value && !state.value.plan && !state.value.isOver && !isApproval)
  const lines = computed(() => state.value?.lines ?? [])

  /** The month's targets as typed. They stay when the month is loaded again after a change. */
  const targets = ref<Partial<PlanTargets>>({})
  /** The saved targets, as JSON. */
  let savedTargets = ''
  /** The month that these fields belong to; `undefined` while none is being planned. */
  const edited = shallowRef<Month>()
  let earlier: PlannedCustomer[] | undefined
  const seen = new Map<Id, PlannedCustomer>()
  const besidePlanned = new Map<Id, PlannedCustomer>()

  watch(state, now => {
    if (!now) return
    if (!isEditable.value) return void (edited.value = undefined)
    if (edited.value && isSameMonth(edited.value, now.month)) return
    edited.value = now.month
    targets.value = Object.fromEntries(planKpis.map(({ key }) => [key, now.draft?.[key]?.target || undefined]))
    // The server returns nothing of a withdrawn plan.
    savedTargets = withdrawn && now.draft === withdrawn ? '{}' : JSON.stringify(targets.value)
    earlier = now.isContinued ? copyOf([...(now.draft?.status === 'NORMAL' ? [] : now.draft?.details ?? []), ...now.lines]) : undefined
    besidePlanned.clear()
  }, { flush: 'sync' })

  const add = (to: Map<Id, PlannedCustomer>, customers: readonly Customer[]) => customers.forEach(each => to.set(each.id, toPlannedCustomer(each)))

  function sendPlan(status: 'NORMAL' | 'SUBMIT') {
    const { year, month } = state.value!.month
    const kpi = Object.fromEntries(planKpis.map(({ key }) => [key, targets.value[key] ?? 0])) as unknown as PlanTargets
    const customers = choosePlanCustomers({ earlier, seen: [...seen.values()], besidePlanned: [...besidePlanned.values()], lines: lines.value })
    return saveMonthPlan({
      year, month, userId, shopId, departmentNo, type: 'SECOND', kpi, details: toSavedLines(customers, lines.value), status, adviserId: adviser!.id,
    })
  }
  const { save: send, saving } = useSave(sendPlan)

  async function save(status: 'NORMAL' | 'SUBMIT') {
    if (!isEditable.value) return false
    if (!adviser) {
      message.showToast({ title: '您当前还未分配顾问，请分配后再试' })
      return false
    }
    const sent = JSON.stringify(targets.value)
    const isSaved = await send(status)
    if (isSaved) savedTargets = sent
    return isSaved
  }

  const { save: change, saving: deciding } = useSave((plan: MonthPlan, status: 'FINALIZE' | 'REFUSE' | 'CANCEL', refuseReason?: string) =>
    changePlanStatus({ ...plan, status, ...(refuseReason && { refuseReason }) }))

  /** Withdraws the submitted plan, so that it can be changed. */
  async function withdraw(plan: MonthPlan) {
    // Even if the response is lost, the plan may have been withdrawn.
    withdrawn = plan
    return change(plan, 'CANCEL')
  }

  return {
    state, failure, reload, isEditable, lines, targets, saving, deciding,
    /** Remembers the customers of a page of the list. */
    see: (customers: readonly Customer[]) => add(seen, customers),
    /** Remembers the page on which one of the customers was planned. */
    planOn: (customers: readonly Customer[]) => add(besidePlanned, customers),
    save,
    approve: (plan: MonthPlan) => change(plan, 'FINALIZE'),
    refuse: (plan: MonthPlan, reason: string) => change(plan, 'REFUSE', reason),
    withdraw,
    /** Customers' plans are saved at once, but the month's targets only with the plan. */
    hasUnsavedTargets: () => isEditable.value && JSON.stringify(targets.value) !== savedTargets,
    /** Whether there is anything to lose or to submit. */
    hasInput: () => isEditable.value && (lines.value.length > 0 || Object.values(targets.value).some(Boolean)),
  }
}
export type MonthPlanState = ReturnType<typeof useMonthPlan>
