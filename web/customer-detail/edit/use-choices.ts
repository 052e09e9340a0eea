import { computed, shallowRef, watch } from 'vue'
import { getPositionName } from '@/core/metadata/position-name'
import { pickSchemeItems } from '@/core/metadata/scope'
import { useModel, useModels } from '@/core/metadata/use-model'
import type { CodedRecord } from '@/core/records/config'
import type { CustomerDetail } from '@/core/records/customer'
import type { PositionNo } from '@/core/records/staff'
import { metadata } from '@/core/services'
import { departmentsOfShop } from '@/salon/shop-config/read-scheme'
import { prepareAssignment } from '@/salon/staff-assignment/assign-staff'

export function useChoices(customer: () => CustomerDetail) {
  const models = useModels(['user', 'position', 'department'])

  /** Sources from which customers come. Each department can have its own. */
  const sources = shallowRef<CodedRecord[]>([])
  watch(
    [() => customer().shopId, () => customer().departmentNo],
    async ([shopId, no], _, onCleanup) => {
      let isLate = false
      onCleanup(() => (isLate = true))
      const scoped = await metadata
        .get(['source'], { shops: [], departments: departmentsOfShop(shopId, no ? [no] : []) })
        .catch(() => undefined)
      if (!isLate) sources.value = pickSchemeItems('source', scoped)
    },
    { immediate: true },
  )

  return {
    sources,
    departments: computed(() => models.value.department.filter(({ shopId }) => shopId === customer().shopId)),
    startAssignment() {
      const { shopId, departmentNo } = customer()
      const assignment = shopId ? prepareAssignment([customer()], models.value, shopId, departmentNo) : undefined
      return assignment?.groups.length ? assignment : undefined
    },
    positionName: (positionNo: PositionNo) =>
      getPositionName(customer().shopId, customer().departmentNo, models.value.position, positionNo),
    hasLunar: computed(() => useModel('merchantInterConfig').value?.countryCode === 'CN'),
    /** Whether any customer can be chosen as inviter, or only customers who are marked as inviters. */
    anyoneInvites: computed(() => useModel('customerInvitationConfig').value?.isEnableQueryAll === 'Y'),
  }
}
