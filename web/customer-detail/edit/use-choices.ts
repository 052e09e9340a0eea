import { computed, shallowRef, watch } from 'vue'
import { getPositionName } from '@/core/metadata/position-name'
import { pickSchemeItems } from '@/core/metadata/scope'
import type { CodedRecord } from '@/core/records/config'
import type { CustomerDetail } from '@/core/records/customer'
import type { PositionNo } from '@/core/records/staff'
import { metadata } from '@/core/services'
import { assignData } from '@/salon/staff-assignment/staff-groups'

const models = ['user', 'position', 'department', 'source', 'merchantInterConfig', 'customerInvitationConfig'] as const

/** What her shop has to choose from for a customer. */
export function useChoices(customer: () => CustomerDetail) {
  void metadata.get(models).catch(() => undefined)

  /** Departments may have channels of their own. */
  const sources = shallowRef<CodedRecord[]>([])
  watch(
    () => [customer().shopId ?? -1, customer().departmentNo] as const,
    async ([shopId, no], _, onCleanup) => {
      let isLate = false
      onCleanup(() => (isLate = true))
      const scoped = await metadata.get(['source'], { shops: [], departments: { [shopId]: no ? [no] : [] } }).catch(() => undefined)
      if (!isLate) sources.value = pickSchemeItems('source', scoped)
    },
    { immediate: true },
  )

  return {
    sources,
    departments: computed(() => (metadata.metadata.department ?? []).filter(({ shopId }) => shopId === customer().shopId)),
    staff: computed(() => {
      const { shopId, departmentNo } = customer()
      return shopId ? assignData(metadata.metadata, shopId, metadata.getMuser(), departmentNo) : []
    }),
    /** What those of a position are called where she is looked after. */
    positionName: (positionNo: PositionNo) =>
      getPositionName(customer().shopId ?? 0, customer().departmentNo, metadata.metadata.position, positionNo),
    hasLunar: computed(() => metadata.metadata.merchantInterConfig?.countryCode === 'CN'),
    /** Whether everybody may have brought her, or only those known to bring others. */
    anyoneInvites: computed(() =>
      (metadata.metadata.customerInvitationConfig as { isEnableQueryAll?: string } | undefined)?.isEnableQueryAll === 'Y'),
  }
}
