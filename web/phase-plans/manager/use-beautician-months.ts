import { computed, shallowRef } from 'vue'
import { isSameId } from '@/core/format/values'
import { getMonthPlans } from '../calls/phase-plans'
import type { Month } from '@/core/format/month'
import { isAdviser, isBeautician } from '@/core/metadata/roles'
import { useModels } from '@/core/metadata/use-model'
import { contentOf } from '@/core/request/content-of'
import { useLatest } from '@/kit/requests/use-latest'
import { useLatestOf } from '@/kit/requests/use-latest-of'
import type { OrgSelection } from '@/salon/org-selector/org-lists'
import { loadStartShop } from '../shared/start-shop'

/**
 * Loads the monthly figures of beauticians: for managers those of the chosen shop, department or beautician, for advisers those of
 * their group.
 */
export function useBeauticianMonths(month: () => Month) {
  const { answer: start, failure: startFailure, load: loadStart } = useLatest(loadStartShop)
  void loadStart()
  const models = useModels(['department', 'position', 'user'])
  const chosen = shallowRef<OrgSelection>()

  const user = computed(() => start.value?.user)
  const shops = computed(() => start.value?.shops ?? [])
  const shop = computed(() => (chosen.value ? shops.value.find(({ id }) => isSameId(id, chosen.value!.shop[0])) : start.value?.shop))
  const department = computed(() =>
    chosen.value ? chosen.value.department[0] : models.value.department.find(({ shopId }) => isSameId(shopId, shop.value?.id)),
  )
  const beauticians = computed(() => chosen.value?.user ?? [])

  const query = computed(() => {
    if (!shop.value || !user.value) return
    const { id, departmentNo, managerRole } = user.value
    const staffFilter = isAdviser(managerRole)
      ? { adviserId: id, departmentNo }
      : isBeautician(managerRole)
        ? { userId: id, departmentNo }
        : { userId: beauticians.value[0]?.userId, departmentNo: department.value?.no }
    return { shopId: shop.value.id, ...month(), ...staffFilter }
  })

  const { answer, failure, loading, refresh } = useLatestOf(
    () => query.value,
    async asked => contentOf(await getMonthPlans({ ...asked, pageNum: 1, pageSize: 20 })),
    { of: ['plan', 'bill', 'target'], shops: ({ shopId }) => shopId },
  )

  const rows = computed(() => (answer.value ?? []).map(row => ({ ...row, staff: models.value.user.find(({ id }) => id === row.userId) })))
  return {
    user,
    shops,
    shop,
    department,
    beauticians,
    models,
    rows,
    choose: (selection: OrgSelection) => void (chosen.value = selection),
    isLoading: computed(() => loading.value || (!start.value && !startFailure.value)),
    failure: computed(() => startFailure.value || failure.value),
    retry: () => (start.value ? refresh() : loadStart()),
  }
}
