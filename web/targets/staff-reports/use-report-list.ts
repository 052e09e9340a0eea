import { computed, ref, shallowRef, watch } from 'vue'
import { dayEnd, dayLength, periodOf, type Period } from '@/core/format/dates'
import { can } from '@/core/metadata/permissions'
import { isAdviser, isHeadOffice } from '@/core/metadata/roles'
import type { ReportKind, ReportQuery } from '@/core/records/report'
import { today } from '@/core/new-day'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useStatementScope } from '../statement/use-statement-scope'
import { useNeededModels } from '../use-needed-models'
import { coveredPeriod, listPeriodText } from './report-kinds'

/**
 * If the list's period is longer than this number of milliseconds, a new report is proposed for today instead of for the first day of the
 * period.
 */
const longestFilters: Record<ReportKind, number> = { DAY: dayLength, WEEK: 7 * dayLength, MONTH: Infinity }

const defaultPeriod = (kind: ReportKind | undefined, now: EpochMs): Period =>
  kind ? coveredPeriod(kind, now) : { start: periodOf('month', now).start, end: dayEnd(now) }

/**
 * Holds the filters of the list of reports: period, kind and, for users who review reports, shop and employees. Returns the query for them
 * (`query`), but doesn't load the reports.
 */
export function useReportList(shopId?: Id) {
  const { id: userId, managerRole: positionNo, shopId: ownShopId } = metadata.getMuser()

  const kind = ref<ReportKind>()
  const period = shallowRef(defaultPeriod(undefined, today.value))
  watch(today, (now, before) => {
    const { start, end } = defaultPeriod(kind.value, before)
    if (period.value.start === start && period.value.end === end) period.value = defaultPeriod(kind.value, now)
  })
  const startShop = ownShopId ?? shopId
  const scope = useStatementScope(
    { shopIds: startShop ? [startShop] : [], startTime: period.value.start, endTime: period.value.end },
    { maxDays: 60 },
  )
  const canReview = computed(() => can('reviewReports'))

  const query = computed((): ReportQuery | undefined => {
    const common = { type: kind.value ?? null, startTime: period.value.start, endTime: period.value.end }
    if (!canReview.value) return { ...common, userIds: [{ userId, positionNo }] }
    if (isHeadOffice(positionNo) && !scope.shopIds.value.length) return
    return {
      ...common,
      userIds: scope.staff.value.length ? scope.staff.value.map(each => ({ userId: each.userId, positionNo: each.positionNo })) : null,
      departmentNo: scope.departmentNo.value || null,
      shopId: isHeadOffice(positionNo) ? scope.shopIds.value[0] : undefined,
    }
  })

  return {
    kind,
    period,
    query,
    canReview,
    configuration: useNeededModels(['shop']),
    scope: { ...scope, canChoose: canReview },
    isAdviser: isAdviser(positionNo),
    canWrite: !isHeadOffice(positionNo),
    periodLabel: computed(() => listPeriodText(period.value, kind.value, today.value)),
    /** Returns the day with which the period picker of a new report starts, as start and end. */
    proposePeriod(type: ReportKind, isCopy: boolean): Period {
      const { start, end } = period.value
      const isCurrent = (isCopy && type !== 'WEEK') || end - start > longestFilters[type]
      const time = isCurrent ? today.value : start
      return { start: time, end: time }
    },
    chooseKind(chosen?: ReportKind) {
      kind.value = chosen
      period.value = defaultPeriod(chosen, today.value)
    },
  }
}
