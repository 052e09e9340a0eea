import { computed, ref, shallowRef, watch } from 'vue'
import { isSameJson } from '@/core/json'
import { changePlanStatus, saveMonthPlan, type PlanKey } from '../calls/phase-plans'
import { isSameMonth, type Month } from '@/core/format/month'
import { copyOf } from '@/core/format/values'
import type { Customer } from '@/core/records/customer'
import type { MonthPlan, PlanTargets } from '../records/phase-plan'
import { mergeChanges } from '@/core/merge-changes'
import { contentOf } from '@/core/request/content-of'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import { planKpis } from '../shared/plan-kpis'
import { loadMonth, type PlannedMonth } from './load-month'
import { choosePlanCustomers, toPlannedCustomer, toSavedLines, type PlannedCustomer } from './plan-customers'
import type { PlanSubject } from './use-beautician'

/**
 * Loads a beautician's plan for a month, and another one when `month` changes. The beautician can edit, submit and withdraw it; the adviser
 * can approve or refuse it.
 */
export function useMonthPlan({ beautician, adviser, isApproval, planId }: PlanSubject, month: () => Month) {
  /** The plan that the user withdrew last. It can be edited and submitted again. */
  let withdrawn: MonthPlan | undefined
  const loadPlan = (key: PlanKey) =>
    loadMonth(key, { planId, isApproval, withdrawn: withdrawn && isSameMonth(withdrawn, key) ? withdrawn : undefined })
  const { answer: state, failure, load } = useLatest(loadPlan, { of: 'plan' })
  const { id: userId, shopId, departmentNo } = beautician
  const keyOf = ({ year, month }: Month): PlanKey => ({ userId, shopId, departmentNo, year, month })
  const reload = () => load(keyOf(month()))
  watch(month, reload, { immediate: true })

  const isEditable = computed(() => !!state.value && !state.value.plan && !state.value.isOver && !isApproval)
  const lines = computed(() => state.value?.lines ?? [])

  const targets = ref<Partial<PlanTargets>>({})
  let savedTargets: Partial<PlanTargets> = {}
  /** The month that `targets` belongs to; `undefined` if the month can't be planned. */
  const edited = shallowRef<Month>()
  /** Customers of the plan that the beautician continues; `undefined` for a new plan. */
  let earlier: PlannedCustomer[] | undefined
  const seen = new Map<Id, PlannedCustomer>()
  const onPlannedPages = new Map<Id, PlannedCustomer>()

  const storedTargets = ({ draft }: PlannedMonth): Partial<PlanTargets> =>
    Object.fromEntries(planKpis.map(({ key }) => [key, draft?.[key]?.target || undefined]))
  function mergeTargets(before: Partial<PlanTargets>, mine: Partial<PlanTargets>, latest: PlannedMonth) {
    return withdrawn && latest.draft === withdrawn ? mine : mergeChanges(before, mine, storedTargets(latest))
  }
  function updateUnchangedTargets(latest: PlannedMonth) {
    targets.value = mergeTargets(savedTargets, targets.value, latest)
    if (!withdrawn || latest.draft !== withdrawn) savedTargets = storedTargets(latest)
  }

  watch(
    state,
    now => {
      if (!now) return
      if (!isEditable.value) {
        const isSame = edited.value && isSameMonth(edited.value, now.month)
        // The user has submitted the plan on another device, or its month has ended.
        const isLost = isSame && !saving.value && !isSameJson(targets.value, savedTargets)
        if (isLost) message.error('该计划已提交或已结束，您的修改未保存')
        return void (edited.value = undefined)
      }
      if (edited.value && isSameMonth(edited.value, now.month)) return updateUnchangedTargets(now)
      edited.value = now.month
      targets.value = storedTargets(now)
      // The targets of a withdrawn plan count as unsaved, because the server no longer returns that plan.
      savedTargets = withdrawn && now.draft === withdrawn ? {} : storedTargets(now)
      earlier = now.isContinued ? copyOf([...(now.draft?.status === 'NORMAL' ? [] : (now.draft?.details ?? [])), ...now.lines]) : undefined
      seen.clear()
      onPlannedPages.clear()
    },
    { flush: 'sync' },
  )

  const add = (to: Map<Id, PlannedCustomer>, customers: readonly Customer[]) =>
    customers.forEach(each => to.set(each.id, toPlannedCustomer(each)))

  /** Saves ("NORMAL") or submits ("SUBMIT") the whole plan, including the latest changes from other devices. */
  async function sendPlan(status: 'NORMAL' | 'SUBMIT') {
    const { month: planned, lines: known } = state.value!
    const [opened, before, typed] = [edited.value, savedTargets, { ...targets.value }]
    const chosen = { earlier, seen: [...seen.values()], onPlannedPages: [...onPlannedPages.values()] }
    const isShown = () => edited.value === opened

    const latest = await loadPlan(keyOf(planned))
    // Whether the plan can still be edited. Otherwise it is sent as it is, and the server refuses it.
    const isOpen = !latest.plan && !latest.isOver
    const sent = isOpen ? mergeTargets(before, typed, latest) : typed
    if (isOpen && isShown()) updateUnchangedTargets(latest)
    const lines = isOpen ? latest.lines : known
    const kpi = Object.fromEntries(planKpis.map(({ key }) => [key, sent[key] ?? 0])) as unknown as PlanTargets
    const details = toSavedLines(choosePlanCustomers({ ...chosen, lines }), lines)
    contentOf(await saveMonthPlan({ ...keyOf(planned), type: 'SECOND', kpi, details, status, adviserId: adviser!.id }))
    if (isShown()) savedTargets = sent
    return true
  }
  const { save: send, saving } = useSave((status: 'NORMAL' | 'SUBMIT') => whileSaving(sendPlan(status)))

  const showMissingAdviser = () => message.error(`您当前还未分配${metadata.getPositionByShopId('FIRST', shopId) || '顾问'}，请分配后再试`)

  /**
   * Saves the plan as a draft ("NORMAL") or submits it, and returns whether that succeeded. Shows errors, but no message after a success.
   */
  async function save(status: 'NORMAL' | 'SUBMIT') {
    if (!isEditable.value) return false
    if (!adviser) {
      showMissingAdviser()
      return false
    }
    return send(status)
  }

  const { save: changeStatus, saving: deciding } = useSave(
    (plan: MonthPlan, status: 'FINALIZE' | 'REFUSE' | 'CANCEL', refuseReason?: string) =>
      changePlanStatus({ ...plan, status, ...(refuseReason && { refuseReason }) }),
    // Loads a withdrawn plan again, because its targets are missing in the form until then, and would be lost if the user left the page.
    (_reply, plan) => plan === withdrawn && reload(),
  )

  async function withdraw(plan: MonthPlan) {
    // Remembers the plan before sending, because it may be withdrawn even if the response gets lost.
    withdrawn = plan
    return changeStatus(plan, 'CANCEL')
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
    /** Remembers customers that the user has seen in the list, because a new plan is saved with all of them. */
    rememberSeen: (customers: readonly Customer[]) => add(seen, customers),
    rememberPlannedPage: (customers: readonly Customer[]) => add(onPlannedPages, customers),
    save,
    approve: (plan: MonthPlan) => changeStatus(plan, 'FINALIZE'),
    refuse: (plan: MonthPlan, reason: string) => changeStatus(plan, 'REFUSE', reason),
    withdraw,
    /**
     * Whether the month's targets have unsaved changes. They are saved with the whole plan; plans for single customers are saved
     * immediately.
     */
    hasUnsavedTargets: () => isEditable.value && !isSameJson(targets.value, savedTargets),
    hasInput: () => isEditable.value && (lines.value.length > 0 || Object.values(targets.value).some(Boolean)),
  }
}
export type MonthPlanState = ReturnType<typeof useMonthPlan>
