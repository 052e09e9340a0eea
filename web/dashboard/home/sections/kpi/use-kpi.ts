import { computed, shallowRef, watch } from 'vue'
import { getUserKpiTotal } from '@/core/calls/figures'
import { getNow } from '@/core/format/clock'
import { periodOf } from '@/core/format/dates'
import { isAdviser, leadsShops, servesCustomers } from '@/core/metadata/roles'
import { useModels } from '@/core/metadata/use-model'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { contentOf } from '@/core/request/content-of'
import type { ParamsOf } from '@/core/router/pages'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import type { OrgSelection } from '@/salon/org-selector/org-lists'
import { defaultConfig } from '../../default-config'
import { onRefresh } from '../refresh'
import { buildTiles } from './figures'

interface KpiSource {
  isShown: boolean
  user: SignedInUser
  initShopId?: Id
  config?: DashboardConfig
  userFailure?: string
}

interface Scope {
  shops: Id[]
  departmentNo: string
}

/**
 * Loads the results of this month and of today. For advisers and beauticians, these are their own, for others those of the chosen shops.
 * The home page calls this before it creates its sections, so that the figures are requested as early as possible.
 */
export function useKpi(source: KpiSource) {
  const models = useModels(['shop', 'position', 'department'])
  const chosen = shallowRef<Scope>()
  const scope = computed(
    () => chosen.value ?? { shops: source.initShopId ? [source.initShopId] : [], departmentNo: source.user.departmentNo ?? '' },
  )

  const {
    answer,
    failure: requestFailure,
    loadUnlessRunning,
  } = useLatest(
    async (shopIdList: string, departmentNo: string, positionNo?: string, userId?: Id) => {
      const reply = await getUserKpiTotal({ shopIdList, departmentNo, positionNo, userId })
      return { totals: contentOf(reply) ?? {}, time: reply.timestamp ?? getNow() }
    },
    { of: 'bill', shops: shopIdList => shopIdList },
  )

  /** Parameters of the request. `undefined` until the user's staff record has loaded, which contains the department. */
  const query = computed((): Parameters<typeof loadUnlessRunning> | undefined => {
    const { shops, departmentNo } = scope.value
    const { managerRole: role, id, status } = source.user
    if (!source.isShown || !shops.length || !status) return
    return servesCustomers(role) ? [shops.join(), departmentNo, role, id] : [shops.join(), departmentNo]
  })
  const reload = () => query.value && loadUnlessRunning(...query.value)
  const failure = computed(() => (query.value ? requestFailure.value : source.userFailure))
  watch(() => String(query.value), reload, { immediate: true })
  onRefresh('updateKpi', reload)

  // When the home page changes to another shop, its figures replace those of the shops that the user has chosen here.
  watch(
    () => source.initShopId,
    shopId => {
      if (shopId !== chosen.value?.shops[0]) chosen.value = undefined
    },
  )

  const offeredShops = computed(() => {
    const { shop } = models.value
    const assigned = metadata.getShopAssigned()
    return assigned.length ? shop.filter(({ id }) => assigned.includes(id)) : shop
  })

  const shopLabel = computed(() => {
    const { shops } = scope.value
    const first = offeredShops.value.find(({ id }) => id === shops[0])?.name ?? ''
    return shops.length > 1 ? `${first}等${shops.length}个门店` : first
  })
  const scopeLabel = computed(() => {
    const { managerRole, groupNo } = source.user
    if (isAdviser(managerRole) && groupNo) return '您组内合计'
    if (!leadsShops(managerRole)) return ''
    return models.value.department.find(({ no }) => no === scope.value.departmentNo)?.name ?? ''
  })

  const tiles = computed(() => buildTiles(answer.value?.totals ?? {}, (source.config ?? defaultConfig()).dashboardKpi))
  const isKnown = computed(() => !!answer.value)

  function choose({ shop, department }: OrgSelection) {
    chosen.value = { shops: shop.map(Number).filter(id => id > 0), departmentNo: department[0]?.no ?? '' }
  }

  function statementParams(): ParamsOf<'dayStatement'> {
    const { shops: shopId, departmentNo } = scope.value
    const { managerRole: position, id } = source.user
    const time = answer.value?.time ?? getNow()
    return {
      userId: servesCustomers(position) ? id : undefined,
      shopId,
      departmentNo,
      position,
      startTime: periodOf('month', time).start,
      endTime: Math.max(time, getNow()),
      type: '2',
      shopCheckMore: true,
    }
  }

  return { tiles, isKnown, failure, reload, scope, models, offeredShops, shopLabel, scopeLabel, choose, statementParams }
}

export type Kpi = ReturnType<typeof useKpi>
