import { computed, shallowRef } from 'vue'
import type { TargetScope } from '@/core/calls/kpi'
import { getNow } from '@/core/format/clock'
import { monthOf, monthsBetween, type Month } from '@/core/format/month'
import { isSameId } from '@/core/format/values'
import { leadsShops, worksAlone } from '@/core/metadata/roles'
import { useModels } from '@/core/metadata/use-model'
import { useShownMonth } from '@/core/new-day'
import type { SignedInUser } from '@/core/records/staff'
import type { ParamsOf } from '@/core/router/pages'
import { readOneOf } from '@/core/router/readers'
import { metadata } from '@/core/services'
import { departmentsOf, type OrgSelection } from '@/salon/org-selector/org-lists'
import { shopsFor } from '@/salon/shop-bar/start-selection'
import { canSetTargets } from '../editor/can-set-targets'
import type { ShownEmployee } from '../shown-employee'
import { useNeededModels } from '../use-needed-models'

const readPosition = readOneOf('FIRST', 'SECOND')

function firstMonth({ module, ext }: ParamsOf<'targetIndex'>): Month {
  const { type, year, month } = ext ?? {}
  return module === 'KPI' && type === 'KPI_SET' && year && month ? { year, month } : monthOf(getNow())
}

/** Determines the department and the month whose targets are shown, and what the user may do with them. */
export function useTargetIndex(params: ParamsOf<'targetIndex'>) {
  const user = shallowRef<SignedInUser>()
  const load = async () => (user.value = (await metadata.getUser().catch(() => undefined)) ?? metadata.getMuser())
  void load()

  const models = useModels(['shop', 'department', 'position'])
  const shops = computed(() => shopsFor(models.value.shop, metadata.getShopAssigned()))
  const month = useShownMonth(firstMonth(params))
  const chosen = shallowRef<OrgSelection>()

  const shop = computed(() => {
    if (!user.value) return
    const wanted = chosen.value ? [chosen.value.shop[0]] : [params.shopId, user.value.shopId, metadata.getShopAssigned()[0]]
    return wanted.flatMap(id => shops.value.find(each => isSameId(each.id, id)) ?? [])[0] ?? shops.value[0]
  })
  const configuration = useNeededModels(['shop', 'kpiType'])
  const isWithoutShop = computed(() => !!user.value && !configuration.loading.value && !shops.value.length)
  const department = computed(() => {
    if (!shop.value || chosen.value) return chosen.value?.department[0]
    const offered = departmentsOf([shop.value.id], models.value.department)
    return offered.find(({ no }) => no === user.value?.departmentNo) ?? offered[0]
  })
  const scope = computed(
    (): TargetScope | undefined => shop.value && { shopId: shop.value.id, departmentNo: department.value?.no || undefined, ...month.value },
  )

  const role = computed(() => user.value?.managerRole)
  const isPersonal = computed(() => !!user.value && worksAlone(user.value))
  /** The employee who has reached a target, if a notification about that opened the page. */
  const pushedEmployee = computed(() => {
    const { fromType, shopId, userId, positionNo, departmentNo } = params
    if (fromType !== 'targetPush' || !shopId || !userId) return
    return { shopId, userId, departmentNo, positionNo: readPosition(positionNo ?? params.managerRole) }
  })
  const ownTargets = computed((): ShownEmployee | undefined => {
    const { id, shopId, name, avatar, levels, departmentNo } = user.value ?? {}
    if (!id || !shopId) return
    const level = levels?.find(({ positionNo }) => positionNo === role.value)
    return { userId: id, name, avatar, shopId, positionNo: readPosition(role.value), departmentNo: level?.departmentNo ?? departmentNo }
  })

  return {
    configuration,
    user,
    month,
    scope,
    shop,
    isWithoutShop,
    department,
    shops,
    models,
    choose: (selection: OrgSelection) => void (chosen.value = selection),
    label: computed(() => [shop.value?.name, department.value?.name].filter(Boolean).join('-')),
    /** Whether users only see their own targets. This applies to beauticians, and to advisers who don't lead a group. */
    isPersonal,
    pushedEmployee,
    ownTargets,
    canChooseShop: computed(() => leadsShops(role.value)),
    canSet: computed(() => canSetTargets(role.value, month.value)),
    isFuture: computed(() => monthsBetween(monthOf(getNow()), month.value) > 0),
  }
}

export type TargetIndex = ReturnType<typeof useTargetIndex>
