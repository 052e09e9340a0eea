import { computed, watch } from 'vue'
import { pickSchemeItems } from '@/core/metadata/scope'
import { useModel } from '@/core/metadata/use-model'
import type { KpiCode } from '@/core/records/kpi'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'

/**
 * Loads the codes of the KPIs that a department or, without `departmentNo`, a shop uses. Without settings of its own, these are the KPIs in
 * the merchant's default scheme or, if this scheme doesn't limit them, all KPIs of the merchant.
 */
async function loadOfferedKpis(shopId: Id, departmentNo?: string): Promise<KpiCode[]> {
  const scoped = await metadata.get(['kpiType'], { shops: [shopId], departments: { [shopId]: departmentNo ? [departmentNo] : [] } })
  const hasScheme = 'kpiType' in scoped || !!scoped.defaultScheme?.kpiType
  return pickSchemeItems('kpiType', scoped, !hasScheme).map(({ code }) => code)
}

/**
 * Returns the codes of the KPIs that a department uses, in the merchant's order. Until the department's settings have loaded, and if
 * loading fails, the result contains all KPIs of the merchant.
 */
export function useOfferedKpis(department: () => { shopId: Id; departmentNo?: string } | undefined) {
  const all = useModel('kpiType')
  const { answer, load } = useLatest(loadOfferedKpis)
  watch(
    [() => department()?.shopId, () => department()?.departmentNo],
    ([shopId, departmentNo]) => {
      if (shopId) void load(shopId, departmentNo)
    },
    { immediate: true },
  )
  return computed(() => answer.value ?? (all.value.length ? all.value.map(({ code }) => code) : undefined))
}
