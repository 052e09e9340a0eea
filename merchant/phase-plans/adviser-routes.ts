/*
 * Serves the day report of an adviser's group and saves the plans and targets that belong to it.
 * Requests first pass `parseShopId`, or the date check and then `saveAdviserTargets`, which settle
 * what the caller may see or change. Changes are checked completely before the first one is
 * stored, so a refused request leaves the data as it was, and are then announced as `PLAN`. The
 * report and the month targets both rely on `calculateDefaultCashTarget` for a cash target that
 * isn't set.
 */
import type {
  getDayReport,
  getPhaseConfig,
  saveAdviserDayTargets,
  saveAdviserMonthTargets,
  updateDayLines,
} from '@/phase-plans/calls/phase-reports'
import { adviserDayTargets, adviserMonthTargets, dayLinesChange, type DayItem, type SavedDayLine } from '@/phase-plans/records/phase-report'
import type { EpochMs, Fen, Id } from '@/core/wire'
import { parseChoices, parseIds, type Routes, type StaffCall } from '../api'
import { ok, Refusal } from '../replies'
import { countedStaff } from '../targets/counted-work'
import { formatDay, formatMonth, getDay } from '../salon/periods'
import type { Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import { isSelected, listOf } from '../scope'
import { seesShop } from '../sign-in/roles'
import { calculateDefaultCashTarget, summariseAdviser } from './adviser-figures'
import { listDayLines } from './day-lines'
import { saveDayPlan } from './day-plans'
import { refuseLongTexts } from './plan-requests'
import { isWholeNumber, removePhaseTarget, storePhaseTarget } from './targets'

/**
 * Without a list from `countedStaff` there is no restriction, and the ids are returned as they
 * came, even those that belong to nobody. Callers must still check the shop.
 */
function selectVisibleStaff({ salon, me, role }: Pick<StaffCall, 'salon' | 'me' | 'role'>, requested: Id[]) {
  const visible = countedStaff(salon, me, role)
  return visible ? requested.filter(id => visible.includes(id)) : requested
}

/** Returns the ids of the beauticians in an adviser's group, including those who have left. */
function findBeauticiansOfGroup({ staff }: Salon, adviserId: Id): Id[] {
  // Matches group numbers only within the adviser's own shop. An unknown id or an employee without
  // a group gives an empty list.
  const { groupNo, shopId } = staff.get(adviserId) ?? {}
  return groupNo ? staff.where(each => each.shopId === shopId && each.groupSubNo === groupNo).map(({ id }) => id) : []
}

/**
 * Refuses the role `SECOND` before looking at the shop, so the report and all changes in this
 * module are closed to it.
 */
function parseShopId({ me, role }: Pick<StaffCall, 'me' | 'role'>, shopId: unknown): Id {
  if (role === 'SECOND' || !seesShop(me, Number(shopId))) throw new Refusal('AUTHORITY_FAIL', '您没有查看该门店的权限')
  return Number(shopId)
}

function parseItems(items: unknown): DayItem[] {
  // The name is read from the first entry of `item`, and the quantity must be at least 1. An empty
  // list passes, so a plan can have no items.
  const isItem = ({ item, num, amount }: Partial<DayItem>) => !!item?.[0]?.name && isWholeNumber(num) && num > 0 && isWholeNumber(amount)
  if (!Array.isArray(items) || !items.every(isItem)) throw new Refusal('INVALID_PARAMS', '项目信息不完整，请刷新后重试')
  // `isComplete` isn't stored, because it is calculated from the bills.
  return (items as DayItem[]).map(({ isComplete: _, ...item }) => item)
}

/**
 * Saves an adviser's targets for a day or a month (`period`). A cash target that equals the calculated one (`cashTargetOf`) isn't stored,
 * so that it keeps following the group's targets.
 */
function saveAdviserTargets(
  call: StaffCall<Parameters<typeof saveAdviserDayTargets>[0]>,
  period: string,
  cashTargetOf: (adviserId: Id) => Fen = () => 0,
) {
  const {
    salon,
    me,
    role,
    body: { userId, kpi },
    announceChange,
  } = call
  const shopId = parseShopId(call, call.body.shopId)
  const adviser = salon.staff.get(Number(userId))
  // Someone with the role `FIRST` can only change their own targets. An unknown employee and one
  // from another shop get the same refusal.
  if (!adviser || adviser.shopId !== shopId || (adviser !== me && (role === 'FIRST' || role === 'SECOND'))) {
    throw new Refusal('AUTHORITY_FAIL', '您没有权限设置该员工的目标')
  }
  // Picks the two names explicitly, so other keys in `kpi` are never stored.
  const targets = Object.entries({ CONSUME_TIMES_KPI: kpi?.CONSUME_TIMES_KPI, CASH_KPI: kpi?.CASH_KPI })
  if (!targets.every(([, value]) => isWholeNumber(value))) throw new Refusal('INVALID_PARAMS', '请输入正确的目标')
  const unset: Record<string, number> = { CONSUME_TIMES_KPI: 0, CASH_KPI: cashTargetOf(adviser.id) }
  for (const [name, value] of targets) {
    const key = { owner: 'adviser', id: adviser.id, period, name } as const
    // If the calculated cash target is 500000 and the request contains 500000, a target stored
    // earlier is removed and the calculated one applies again; 600000 would be stored. Day targets
    // have no calculated value, so there 0 removes the entry.
    if (value === unset[name]) removePhaseTarget(salon, key)
    else storePhaseTarget(salon, key, value!)
  }
  announceChange('PLAN', shopId)
  return ok(null, { message: '修改成功' })
}

export const adviserPhaseRoutes: Routes = ({ forStaff }) => {
  // Decides how the app groups the lines of a day: by beautician in the demo merchant with several shops, by customer in the other one.
  forStaff<typeof getPhaseConfig>('GET /user/{merchantId}//vi_config', ({ salon }) =>
    ok({ kpiConfig: salon.shops.length > 1 ? 'MANAGE_USER' : 'DISTRIBUTION' }),
  )

  forStaff<typeof getDayReport>('GET /user/{merchantId}/report/day/second', call => {
    const { salon, query } = call
    const shopId = parseShopId(call, query.shopId)
    const [start, adviserId] = [Number(query.startTime), Number(query.userId)]
    // The negated comparison also refuses NaN, which a missing `startTime` becomes. A missing
    // `userId` becomes NaN too, but that is falsy, so no adviser is checked or added below.
    if (!(start > 0)) throw new Refusal('INVALID_PARAMS', '请选择日期')
    const ofShop = (staff: Id[]) => selectVisibleStaff(call, staff).filter(id => salon.staff.get(id)?.shopId === shopId)
    if (adviserId && !ofShop([adviserId]).length) throw new Refusal('AUTHORITY_FAIL', '您没有查看该员工计划的权限')
    const requested = ofShop(parseIds(query.userIds))
    // Includes all beauticians of the adviser's group, requested or not, so that a bill always belongs to the same line.
    const beauticianIds = [...new Set([...ofShop(findBeauticiansOfGroup(salon, adviserId)), ...requested])]
    const userIds = [...new Set([...(adviserId ? [adviserId] : []), ...beauticianIds])]

    const phases = listOf(query.viTags)
    const [itemType] = parseChoices(query.itemType, ['reservation', 'surprise'])
    const [statuses, customers] = [listOf(query.reservationStatus), listOf(query.customerIds)]
    // These filters only narrow the lines. The summary below is calculated from `userIds`, so
    // choosing a phase, status or customer doesn't change the totals.
    const data = listDayLines(salon, { shopId, ...getDay(start), userIds, beauticianIds }).filter(
      line =>
        isSelected(requested.map(String), line.userId)
        && (!phases.length || line.viTags?.some(code => phases.includes(code)))
        && (!itemType || line.itemTypes?.includes(itemType))
        && isSelected(statuses, line.reservationStatusValue)
        && isSelected(customers, line.customer?.id),
    )
    return ok({ data, otherData: [summariseAdviser(salon, { shopId, userIds }, adviserId, start)] })
  })

  forStaff<typeof updateDayLines>('PATCH /user/{merchantId}/user_day_kpi_detail/', dayLinesChange, call => {
    const { salon, body, announceChange } = call
    const shopId = parseShopId(call, body.shopId)
    // Finds the booking of a line, which must still belong to the same customer, this shop and a
    // visible employee. All failures give the same answer, because the caller's page may simply be
    // out of date.
    const bookingOf = ({ reservationId, customerId }: { reservationId?: Id; customerId: Id }) => {
      const booking = salon.reservations.get(Number(reservationId))
      const isVisible = booking?.shopId === shopId && selectVisibleStaff(call, [booking.userId!]).length > 0
      if (!isVisible || booking.customerId !== Number(customerId)) throw new Refusal('NOT_FOUND', '预约已变更，请刷新后重试')
      return booking
    }

    if (body.optType === 'updateViTags') {
      // Finds all bookings before saving any, so one outdated entry stops the whole update.
      const bookings = (body.updateList ?? []).map(bookingOf)
      for (const booking of bookings) {
        // The tags come from the customer's record, not from the request.
        saveDayPlan(salon, booking, { viTags: salon.customers.get(booking.customerId!)?.viTags ?? [] })
      }
    } else {
      const { batchList = [] } = body as { batchList?: SavedDayLine[] }
      const changes = batchList.map(line => {
        const booking = bookingOf(line)
        // Compares whole days, and takes the day from the booking, not from the request. A booking
        // for 9:00 today can therefore still be planned at 17:00.
        if (midnight(booking.startTime) < midnight(Date.now())) throw new Refusal('INVALID_PARAMS', '不能修改已过去的日期')
        const { purchaseKpi, kpi, remark = '' } = line
        // The app sends the helper as a list, but the plan keeps one name.
        const helper = line.helper?.[0] ?? ''
        refuseLongTexts({ remark, helper })
        if (!isWholeNumber(purchaseKpi) || !isWholeNumber(kpi)) throw new Refusal('INVALID_PARAMS', '请输入正确的目标')
        const [items, serviceItems] = [parseItems(line.items), parseItems(line.serviceExt)]
        return { booking, plan: { items, serviceItems, purchaseKpi, kpi, remark, helper } }
      })
      for (const { booking, plan } of changes) saveDayPlan(salon, booking, plan)
    }
    announceChange('PLAN', shopId)
    return ok(null, { message: '保存成功' })
  })

  forStaff<typeof saveAdviserDayTargets>('PATCH /user/{merchantId}/first/user_day_kpi', adviserDayTargets, call => {
    const day = Number(call.body.day) as EpochMs
    // Today is still allowed. The negated form also refuses NaN, for which `<` would be false.
    if (!(midnight(day) >= midnight(Date.now()))) throw new Refusal('INVALID_PARAMS', '不能修改已过去的日期')
    return saveAdviserTargets(call, formatDay(day))
  })

  forStaff<typeof saveAdviserMonthTargets>('PATCH /user/{merchantId}/first/user_month_kpi', adviserMonthTargets, call => {
    // `Date` counts months from 0, so year 2025 and month 3 become `new Date(2025, 2)`, the start
    // of March.
    const start = new Date(Number(call.body.year), Number(call.body.month) - 1).getTime()
    const month = formatMonth(start)
    if (!(month >= formatMonth(Date.now()))) throw new Refusal('INVALID_PARAMS', '不能修改已过去的月份')
    const { salon } = call
    // Must give the same sum as the report shows, because the app sends that value back unchanged
    // and it would otherwise be stored as a fixed target.
    return saveAdviserTargets(call, month, id => calculateDefaultCashTarget(salon, [id, ...findBeauticiansOfGroup(salon, id)], start))
  })
}
