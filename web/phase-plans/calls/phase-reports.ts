import {
  countedCustomer,
  dayReport,
  phaseConfig,
  shopCountReport,
  shopTargetReport,
  type adviserDayTargets,
  type adviserMonthTargets,
  type CountedCustomer,
  type customerTargetChange,
  type DayLinesChange,
  type DayReport,
  type PhaseConfig,
  type PhaseDimension,
  type ShopCountReport,
  type shopTargetChange,
  type ShopTargetReport,
} from '../records/phase-report'
import { read, write } from '@/core/request/calls'
import { list, orNull, type RecordOf } from '@/core/request/shape'
import type { CommaSeparated, EpochMs, Id, Paging } from '@/core/wire'

/** Loads whether the merchant groups an adviser's day by beautician or by customer. The server requires the double slash in the path. */
export const getPhaseConfig = read<void, PhaseConfig | null>('GET /user/{merchantId}//vi_config', {
  returns: orNull(phaseConfig),
  sends: () => ({ type: 'FIRST_DAY' }),
})

export const getDayReport = read<
  {
    optType: PhaseDimension
    shopId?: Id
    /** Id of the adviser. */
    userId?: Id
    /** Ids of the adviser's beauticians. */
    userIds?: CommaSeparated
    customerIds?: CommaSeparated
    startTime: EpochMs
    endTime: EpochMs
    viTags?: CommaSeparated
    itemType?: 'reservation' | 'surprise'
    reservationStatus?: string
  },
  DayReport | null
>('GET /user/{merchantId}/report/day/second', { returns: orNull(dayReport) })

export const updateDayLines = write<DayLinesChange, null>('PATCH /user/{merchantId}/user_day_kpi_detail/', {
  changes: 'plan',
  isReplacement: true,
})

export const saveAdviserDayTargets = write<RecordOf<typeof adviserDayTargets>, null>('PATCH /user/{merchantId}/first/user_day_kpi', {
  changes: 'plan',
  sends: targets => ({ ...targets, optType: 'sava' }),
})
export const saveAdviserMonthTargets = write<RecordOf<typeof adviserMonthTargets>, null>('PATCH /user/{merchantId}/first/user_month_kpi', {
  changes: 'plan',
  sends: ({ year, month, ...targets }) => ({ ...targets, optType: 'sava', year: String(year), month: String(month) }),
})

/** Loads a shop's monthly targets and results with one page of its customers. `tag` filters the customers by phase. */
export const getShopTargetReport = read<
  Paging & { shopId?: Id; startTime: EpochMs; endTime: EpochMs; tag?: CommaSeparated; sort?: string },
  ShopTargetReport | null
>('GET /user/{merchantId}/report/month_target', { returns: orNull(shopTargetReport) })

export const saveCustomerTargets = write<RecordOf<typeof customerTargetChange>, null>('PATCH /user/{merchantId}/user_month_kpi_detail', {
  changes: 'plan',
})

export const saveShopTarget = write<RecordOf<typeof shopTargetChange>, null>('PATCH /user/{merchantId}/shop/user_month_kpi', {
  changes: 'plan',
})

export const getShopCountReport = read<{ shopId?: Id; startTime: EpochMs; endTime: EpochMs }, ShopCountReport | null>(
  'GET /user/{merchantId}/report/month/shop',
  { returns: orNull(shopCountReport) },
)

/**
 * Loads the customers who are counted in a number of `ShopMonthCounts`. `kpiCode` is the field with the target for this number, such as
 * "viClk".
 */
export const getCountedCustomers = read<Paging & { kpiCode: string; shopId?: Id; startTime: EpochMs; endTime: EpochMs }, CountedCustomer[]>(
  'GET /customer/{merchantId}/vi/customer',
  { returns: list(countedCustomer) },
)
