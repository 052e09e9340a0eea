import { computed, ref, shallowRef, watch } from 'vue'
import type { RankingQuery } from '@/core/calls/kpi'
import { getNow } from '@/core/format/clock'
import { isHeadOffice, servesCustomers } from '@/core/metadata/roles'
import { useModels } from '@/core/metadata/use-model'
import { today } from '@/core/new-day'
import { db, metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'
import { findPreset, presetPeriod, startPreset, type RankingPeriod } from './periods'
import { rolesOfDepartments } from './roles'

export const rankingShopsKey = 'QYR_BUSINESS_RNKED'

const models = ['userRankingConfig', 'kpiType', 'department', 'position'] as const

/**
 * Determines which ranking is shown, by default that of today and of the first KPI. Returns the query for it (`query`), but doesn't load
 * the ranking.
 */
export function useRanking({ startTime, endTime, kpiType }: { startTime?: EpochMs; endTime?: EpochMs; kpiType?: string }) {
  const config = useModels(models)
  const {
    answer: user,
    failure,
    load: start,
  } = useLatest(async () => {
    const [user] = await Promise.all([metadata.getUser(), metadata.get(models)])
    return user ?? metadata.getMuser()
  })
  void start()
  const role = computed(() => user.value?.managerRole)
  const canChooseShops = computed(() => isHeadOffice(role.value))

  const kpis = computed(() =>
    (config.value.userRankingConfig?.userRankingConfigs ?? []).flatMap(ranking => {
      const type = config.value.kpiType.find(({ code }) => code === ranking.kpiType)
      return type && ranking.enableRanking === 'Y' ? [{ ...ranking, label: type.name }] : []
    }),
  )
  const chosenKpi = ref(kpiType)
  const kpiIndex = computed(() =>
    Math.max(
      0,
      kpis.value.findIndex(each => each.kpiType === chosenKpi.value),
    ),
  )
  const kpi = computed(() => kpis.value[kpiIndex.value])

  const allowsAllShops = computed(() => config.value.userRankingConfig?.enableAllRanking === 'Y')
  const canSwitchScope = computed(() => {
    const { enableUserCheck, enableManageCheck } = config.value.userRankingConfig ?? {}
    const isAllowed = servesCustomers(role.value) ? enableUserCheck : enableManageCheck
    return allowsAllShops.value && !canChooseShops.value && isAllowed === 'Y'
  })
  const isOneShop = ref(true)
  const chosenShops = ref<Id[]>([])
  const shopIds = computed(() => {
    if (canChooseShops.value) return chosenShops.value
    return isOneShop.value && user.value?.shopId ? [user.value.shopId] : []
  })

  const departments = computed(() =>
    rolesOfDepartments(config.value.department, config.value.position, isOneShop.value ? shopIds.value : []),
  )
  const canChooseRole = computed(() => !!user.value && !servesCustomers(role.value) && kpi.value?.enableBlend !== 'Y')
  const roleKey = ref('')
  const rankedRole = computed(() => {
    const roles = departments.value.flatMap(({ roles }) => roles)
    return roles.find(({ key }) => key === roleKey.value) ?? roles[0]
  })

  const now = getNow()
  const given = startTime && endTime ? { start: startTime, end: endTime } : undefined
  const period = shallowRef<RankingPeriod>(given ? { ...given, preset: findPreset(given, now) } : presetPeriod(startPreset, now))
  watch(today, now => {
    const { preset } = period.value
    if (preset) period.value = presetPeriod(preset, now)
  })

  const query = computed((): RankingQuery | undefined => {
    if (!user.value || !kpi.value || (canChooseShops.value && !shopIds.value.length)) return
    const { start: startTime, end: endTime } = period.value
    const common = { kpiType: kpi.value.kpiType, startTime, endTime, shopIds: shopIds.value.join() || undefined }
    if (kpi.value.enableBlend === 'Y') return common
    return servesCustomers(role.value)
      ? { ...common, departmentNos: user.value.departmentNo, positionNos: role.value }
      : { ...common, departmentNos: rankedRole.value?.departmentNo, positionNos: rankedRole.value?.positionNo }
  })

  return {
    user,
    failure,
    start,
    kpis,
    kpi,
    kpiIndex,
    query,
    period,
    canChooseShops,
    allowsAllShops,
    canSwitchScope,
    isOneShop,
    departments,
    canChooseRole,
    rankedRole,
    chooseKpi: (index: number) => void (chosenKpi.value = kpis.value[index]?.kpiType),
    chooseRole: (key: string) => void (roleKey.value = key),
    chooseShops(selection: ShopBarSelection) {
      if (!selection.shop.length) return
      chosenShops.value = selection.shop.map(({ id }) => id)
      isOneShop.value = selection.shop.length === 1
      roleKey.value = ''
      db.setItem(rankingShopsKey, selection)
    },
    switchScope() {
      isOneShop.value = !isOneShop.value
      roleKey.value = ''
    },
  }
}
