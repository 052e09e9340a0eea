import type { Customer } from '../records/customer'
import type { LineTargets } from '../records/phase-plan'
import {
  countedCustomer, dayReport, phaseConfig, shopCountReport, shopTargetReport, type CountedCustomer, type DayItem, type DayReport,
  type PhaseConfig, type PhaseDimension, type ShopCountReport, type ShopTargetReport,
} from '../records/phase-report'
import { read, write } from '../request/calls'
import { list, orNull } from '../request/shape'
import type { EpochMs, Fen, Id, Paging } from '../wire'

/** How the merchant lists an adviser's day. The address has two slashes. */
export const getPhaseConfig = read<void, PhaseConfig | null>('GET /user/{merchantId}//vi_config', {
  returns: orNull(phaseConfig), sends: () => ({ type: 'FIRST_DAY' }),
})

/** The bookings of an adviser's beauticians on a day. Ids and phases are joined with commas; a missing filter selects all. */
export const getDayReport = read<
  {
    optType: PhaseDimension
    shopId?: Id
    /** The adviser. */
    userId?: Id
    /** The beauticians. */
    userIds?: string
    customerIds?: string
    startTime: EpochMs
    endTime: EpochMs
    viTags?: string
    itemType?: 'reservation' | 'surprise'
    reservationStatus?: string
  },
  DayReport | null
>('GET /user/{merchantId}/report/day/second', { returns: orNull(dayReport) })

/** What is planned for a booking, with amounts in fen. */
export interface SavedDayLine {
  userId: Id
  reservationId?: Id
  customerId: Id
  customer?: Customer | null
  /** One element. */
  helper: string[]
  remark?: string
  items: DayItem[]
  serviceExt: DayItem[]
  purchaseKpi: Fen
  kpi: Fen
}

/** Copies the customers' current phases to a day's bookings, or saves what is planned for them. The address ends with a slash. */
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
  /** Both are saved, even if only one was changed. */
  kpi: { CONSUME_TIMES_KPI: number; CASH_KPI: Fen }
}

export const saveAdviserDayTargets = write<AdviserTargets & { day: EpochMs }, null>('PATCH /user/{merchantId}/first/user_day_kpi', {
  changes: 'plan', sends: targets => ({ ...targets, optType: 'sava' }),
})
export const saveAdviserMonthTargets = write<AdviserTargets & { year: number; month: number }, null>(
  'PATCH /user/{merchantId}/first/user_month_kpi', {
    changes: 'plan',
    sends: ({ year, month, ...targets }) => ({ ...targets, optType: 'sava', year: String(year), month: String(month) }),
  })

/** A shop's targets of a month, and a page of its customers with theirs. `tag` selects phases, joined with commas. */
export const getShopTargetReport = read<
  Paging & { shopId?: Id; startTime: EpochMs; endTime: EpochMs; tag?: string; sort?: string },
  ShopTargetReport | null
>('GET /user/{merchantId}/report/month_target', { returns: orNull(shopTargetReport) })

/** Saves the targets for a customer; `id` is that of the line in the month's plan. */
export const saveCustomerTargets = write<{ id: Id; kpi: LineTargets }, null>('PATCH /user/{merchantId}/user_month_kpi_detail', { changes: 'plan' })

/** Saves one of a shop's targets of a month: an amount in fen, or a count. */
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

/** How many customers of each kind a shop has in a month. */
export const getShopCountReport = read<{ shopId?: Id; startTime: EpochMs; endTime: EpochMs }, ShopCountReport | null>(
  'GET /user/{merchantId}/report/month/shop', { returns: orNull(shopCountReport) })
/** The customers behind one of these counts, which `kpiCode` names by the field of its target. */
export const getCountedCustomers = read<
  Paging & { kpiCode: string; shopId?: Id; startTime: EpochMs; endTime: EpochMs },
  CountedCustomer[]
>('GET /customer/{merchantId}/vi/customer', { returns: list(countedCustomer) })
