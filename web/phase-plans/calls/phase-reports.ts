import type { Customer } from '@/core/records/customer'
import type { LineTargets } from '../records/phase-plan'
import {
  countedCustomer,
  dayReport,
  phaseConfig,
  shopCountReport,
  shopTargetReport,
  type CountedCustomer,
  type DayItem,
  type DayReport,
  type PhaseConfig,
  type PhaseDimension,
  type ShopCountReport,
  type ShopTargetReport,
} from '../records/phase-report'
import { read, write } from '@/core/request/calls'
import { list, orNull } from '@/core/request/shape'
import type { CommaSeparated, EpochMs, Fen, Id, Paging } from '@/core/wire'

/** Loads the merchant's setting for grouping an adviser's day. The server requires the double slash in the path. */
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

/** The plan for a booking in the format for saving. */
export interface SavedDayLine {
  userId: Id
  reservationId?: Id
  customerId: Id
  customer?: Customer | null
  /** Name of the colleague who helps, as the only element. */
  helper: string[]
  remark?: string
  items: DayItem[]
  serviceExt: DayItem[]
  purchaseKpi: Fen
  kpi: Fen
}

/** Saves plans for a day's bookings. "updateViTags" only copies the customers' current phases into them. */
export const updateDayLines = write<
  { day: EpochMs; shopId?: Id } & (
    | { optType: 'updateViTags'; updateList: { userId: Id; reservationId: Id; customerId: Id }[] }
    | { optType: 'batchSaveByCustomer'; customerId: Id; batchList: SavedDayLine[] }
    | { optType: 'batchSaveByUser'; userId: Id; batchList: SavedDayLine[] }
  ),
  null
>('PATCH /user/{merchantId}/user_day_kpi_detail/', { changes: 'plan' })

interface AdviserTargets {
  userId?: Id
  shopId?: Id
  /** The server replaces both targets, so the unchanged one has to be included. */
  kpi: { CONSUME_TIMES_KPI: number; CASH_KPI: Fen }
}

export const saveAdviserDayTargets = write<AdviserTargets & { day: EpochMs }, null>('PATCH /user/{merchantId}/first/user_day_kpi', {
  changes: 'plan',
  sends: targets => ({ ...targets, optType: 'sava' }),
})
export const saveAdviserMonthTargets = write<AdviserTargets & { year: number; month: number }, null>(
  'PATCH /user/{merchantId}/first/user_month_kpi',
  {
    changes: 'plan',
    sends: ({ year, month, ...targets }) => ({ ...targets, optType: 'sava', year: String(year), month: String(month) }),
  },
)

/** Loads a shop's monthly targets and results, with one page of its customers. `tag` filters the customers by phase. */
export const getShopTargetReport = read<
  Paging & { shopId?: Id; startTime: EpochMs; endTime: EpochMs; tag?: CommaSeparated; sort?: string },
  ShopTargetReport | null
>('GET /user/{merchantId}/report/month_target', { returns: orNull(shopTargetReport) })

/** Saves the targets for a customer. `id` is the id of the customer's entry in the monthly plan. */
export const saveCustomerTargets = write<{ id: Id; kpi: LineTargets }, null>('PATCH /user/{merchantId}/user_month_kpi_detail', {
  changes: 'plan',
})

export const saveShopTarget = write<
  {
    optType: 'savaCash' | 'savaService' | 'savaClk' | 'savaNewCustomer' | 'savaYlck' | 'savaCsk' | 'savaXsq'
    kpiValue: number
    year: number
    month: number
    shopId: Id
  },
  null
>('PATCH /user/{merchantId}/shop/user_month_kpi', { changes: 'plan' })

export const getShopCountReport = read<{ shopId?: Id; startTime: EpochMs; endTime: EpochMs }, ShopCountReport | null>(
  'GET /user/{merchantId}/report/month/shop',
  { returns: orNull(shopCountReport) },
)

/** Loads the customers of a group in `ShopMonthCounts`. `kpiCode` is the name of the group's target, such as "viClk". */
export const getCountedCustomers = read<Paging & { kpiCode: string; shopId?: Id; startTime: EpochMs; endTime: EpochMs }, CountedCustomer[]>(
  'GET /customer/{merchantId}/vi/customer',
  { returns: list(countedCustomer) },
)
