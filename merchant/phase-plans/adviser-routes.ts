import type {
  getDayReport, getPhaseConfig, saveAdviserDayTargets, saveAdviserMonthTargets, SavedDayLine, updateDayLines,
} from '@/core/calls/phase-reports'
import type { DayItem } from '@/core/records/phase-report'
import type { EpochMs, Id } from '@/core/wire'
import { parseChoices, parseIds, type Routes, type StaffCall } from '../api'
import { ok, Refusal } from '../replies'
import { countedStaff } from '../routes/kpi'
import type { Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import { isSelected, listOf } from '../scope'
import { seesShop } from '../sign-in/roles'
import { summarizeAdviser } from './adviser-figures'
import { listDayLines } from './day-lines'
import { saveDayPlan } from './day-plans'
import { dayOf, dayText, monthText } from './periods'
import { storeTarget } from './targets'

const isAmount = (value: unknown): value is number => Number.isInteger(value) && (value as number) >= 0

/** The employees among these whose work the user may see. */
function selectVisible({ salon, me, role }: Pick<StaffCall, 'salon' | 'me' | 'role'>, requested: Id[]) {
  const visible = countedStaff(salon, me, role)
  return visible ? requested.filter(id => visible.includes(id)) : requested
}

/** The beauticians of an adviser's group. */
function findGroup({ staff }: Salon, adviserId: Id): Id[] {
  const { groupNo, shopId } = staff.get(adviserId) ?? {}
  return groupNo ? staff.where(each => each.shopId === shopId && each.groupSubNo === groupNo).map(({ id }) => id) : []
}

/** Returns the shop whose advisers' days are requested. Beauticians may not see them. */
function readShop({ me, role }: Pick<StaffCall, 'me' | 'role'>, shopId: unknown): Id {
  if (role === 'SECOND' || !seesShop(me, Number(shopId))) throw new Refusal('AUTHORITY_FAIL', '您没有查看该门店的权限')
  return Number(shopId)
}

function readItems(items: unknown): DayItem[] {
  const isItem = ({ item, num, amount }: Partial<DayItem>) => !!item?.[0]?.name && isAmount(num) && num > 0 && isAmount(amount)
  if (!Array.isArray(items) || !items.every(isItem)) throw new Refusal('INVALID_PARAMS', '项目信息不完整，请刷新后重试')
  // What was done is calculated from the bills.
  return (items as DayItem[]).map(({ isComplete: _, ...item }) => item)
}

/** Saves an adviser's two targets of a day or a month. Advisers set their own, and managers those of their shops. */
function saveTargets(call: StaffCall<Parameters<typeof saveAdviserDayTargets>[0]>, period: string) {
  const { salon, me, role, body: { userId, kpi }, announceChange } = call
  const shopId = readShop(call, call.body.shopId)
  const adviser = salon.staff.get(Number(userId))
  if (!adviser || adviser.shopId !== shopId || (adviser !== me && (role === 'FIRST' || role === 'SECOND'))) {
    throw new Refusal('AUTHORITY_FAIL', '您没有权限设置该员工的目标')
  }
  const targets = Object.entries({ CONSUME_TIMES_KPI: kpi?.CONSUME_TIMES_KPI, CASH_KPI: kpi?.CASH_KPI })
  if (!targets.every(([, value]) => isAmount(value))) throw new Refusal('INVALID_PARAMS', '请输入正确的目标')
  for (const [name, value] of targets) storeTarget(salon, { owner: 'adviser', id: adviser.id, period, name }, value!)
  announceChange('PLAN', shopId)
  return ok(null, { message: '修改成功' })
}

/** The day of an adviser's beauticians: bookings, plans, results and targets. */
export const adviserPhaseRoutes: Routes = ({ forStaff }) => {
  // One of the demo merchants lists the day by customer.
  forStaff<typeof getPhaseConfig>('GET /user/{merchantId}//vi_config', ({ salon }) =>
    ok({ kpiConfig: salon.shops.length > 1 ? 'MANAGE_USER' : 'DISTRIBUTION' }))

  forStaff<typeof getDayReport>('GET /user/{merchantId}/report/day/second', call => {
    const { salon, query } = call
    const shopId = readShop(call, query.shopId)
    const [start, adviserId] = [Number(query.startTime), Number(query.userId)]
    if (!(start > 0)) throw new Refusal('INVALID_PARAMS', '请选择日期')
    const ofShop = (staff: Id[]) => selectVisible(call, staff).filter(id => salon.staff.get(id)?.shopId === shopId)
    const requested = ofShop(parseIds(query.userIds))
    // Always the whole group, so that each bill belongs to the same line, whichever of them are requested.
    const beauticianIds = [...new Set([...ofShop(findGroup(salon, adviserId)), ...requested])]
    const userIds = [...new Set([...ofShop([adviserId]), ...beauticianIds])]

    const phases = listOf(query.viTags)
    const [itemType] = parseChoices(query.itemType, ['reservation', 'surprise'])
    const [statuses, customers] = [listOf(query.reservationStatus), listOf(query.customerIds)]
    const data = listDayLines(salon, { shopId, ...dayOf(start), userIds, beauticianIds }).filter(line =>
      isSelected(requested.map(String), line.userId)
      && (!phases.length || line.viTags?.some(code => phases.includes(code)))
      && (!itemType || line.itemTypes?.includes(itemType))
      && isSelected(statuses, line.reservationStatusValue)
      && isSelected(customers, line.customer?.id))
    return ok({ data, otherData: [summarizeAdviser(salon, { shopId, userIds }, adviserId, start)] })
  })

  forStaff<typeof updateDayLines>('PATCH /user/{merchantId}/user_day_kpi_detail/', call => {
    const { salon, body, announceChange } = call
    const shopId = readShop(call, body.shopId)
    const bookingOf = ({ reservationId, customerId }: { reservationId?: Id; customerId: Id }) => {
      const booking = salon.reservations.get(Number(reservationId))
      const isVisible = booking?.shopId === shopId && selectVisible(call, [booking.userId!]).length > 0
      if (!isVisible || booking.customerId !== Number(customerId)) throw new Refusal('NOT_FOUND', '预约已变更，请刷新后重试')
      return booking
    }

    if (body.optType === 'updateViTags') {
      const bookings = (body.updateList ?? []).map(bookingOf)
      for (const booking of bookings) {
        saveDayPlan(salon, booking, { viTags: salon.customers.get(booking.customerId!)?.viTags ?? [] })
      }
    } else {
      const { batchList = [] } = body as { batchList?: SavedDayLine[] }
      const changes = batchList.map(line => {
        const booking = bookingOf(line)
        if (midnight(booking.startTime) < midnight(Date.now())) throw new Refusal('INVALID_PARAMS', '不能修改已过去的日期')
        const { purchaseKpi, kpi, remark = '', helper } = line
        if (!isAmount(purchaseKpi) || !isAmount(kpi)) throw new Refusal('INVALID_PARAMS', '请输入正确的目标')
        const [items, serviceItems] = [readItems(line.items), readItems(line.serviceExt)]
        return { booking, plan: { items, serviceItems, purchaseKpi, kpi, remark, helper: helper?.[0] ?? '' } }
      })
      for (const { booking, plan } of changes) saveDayPlan(salon, booking, plan)
    }
    announceChange('PLAN', shopId)
    return ok(null, { message: '保存成功' })
  })

  forStaff<typeof saveAdviserDayTargets>('PATCH /user/{merchantId}/first/user_day_kpi', call => {
    const day = Number(call.body.day) as EpochMs
    if (!(midnight(day) >= midnight(Date.now()))) throw new Refusal('INVALID_PARAMS', '不能修改已过去的日期')
    return saveTargets(call, dayText(day))
  })

  forStaff<typeof saveAdviserMonthTargets>('PATCH /user/{merchantId}/first/user_month_kpi', call => {
    const month = monthText(new Date(Number(call.body.year), Number(call.body.month) - 1).getTime())
    if (!(month >= monthText(Date.now()))) throw new Refusal('INVALID_PARAMS', '不能修改已过去的月份')
    return saveTargets(call, month)
  })
}
