/*
 * Tests the adviser's day report and the requests that change plans and targets, through the API
 * of a test server. The tests share one server and its data, so whatever one of them saves is
 * still there for the next. Some of them also read or change the salon directly, to find suitable
 * bookings or to set an employee target.
 */
import { expect, test } from 'vitest'
import type { EmployeeMonth } from '@/core/records/kpi'
import type { DayLine, DayReport } from '@/phase-plans/records/phase-report'
import { firstOf } from '../salon/table'
import { day, midnight } from '../salon/time'
import { storeTarget } from '../targets/set-targets'
import { adviser, beautician, headOffice, openTestServer, owner } from '../test-server'

const { ask, backend } = await openTestServer()
/**
 * Finds the salon and the staff record behind the test login by the mobile number, since the
 * requests need their ids.
 */
const [salon, me] = [...backend.salons.values()].flatMap(salon =>
  salon.staff.where(({ mobile }) => mobile === adviser.mobile).map(staff => [salon, staff] as const),
)[0]!
const { id: adviserId, shopId } = me
const path = `/user/${salon.id}`
const now = Date.now()

/**
 * `person` is who asks; the report is about the same adviser each time.
 */
async function getDay(person = adviser, time = now, more = '') {
  const { content } = await ask<DayReport>(
    person,
    `GET ${path}/report/day/second?optType=MANAGE_USER&shopId=${shopId}&userId=${adviserId}&startTime=${time}${more}`,
  )
  return { lines: content.data, ...content.otherData[0]! }
}
/**
 * Lines contain yuan and the totals fen, so 298 counts as 29800. Rounding removes the
 * floating-point error of the sum.
 */
const sum = (lines: DayLine[], field: 'cashKpi' | 'serviceKpi') =>
  Math.round(lines.reduce((all, line) => all + (line[field] ?? 0) * 100, 0))

test('the lines of each day add up to the totals', async () => {
  let all = 0
  for (let ago = 1; ago <= 10; ago++) {
    const { lines, todaySum } = await getDay(owner, now - ago * day)
    expect([sum(lines, 'cashKpi'), sum(lines, 'serviceKpi')]).toEqual([todaySum!.viUserCustomerCashKpi, todaySum!.viUserCustomerServiceKpi])
    all += todaySum!.viUserCustomerServiceKpi!
  }
  // Without this, the comparison above would also pass if all ten days were empty.
  expect(all).toBeGreaterThan(0)
})

test('a plan is saved completely or not at all, and only for coming bookings', async () => {
  // The beautician must be in the adviser's own group, or the booking wouldn't be visible to the
  // adviser.
  const coming = salon.reservations.where(
    each =>
      each.shopId === shopId
      && each.startTime > now
      && each.status === 'NORMAL'
      && !!each.customerId
      && salon.staff.get(each.userId!)?.groupSubNo === me.groupNo,
  )[0]!
  const time = coming.startTime
  const line = (await getDay(adviser, time)).lines.find(each => each.reservationId === coming.id)!
  const { reservationId, userId, customer } = line
  const items = [{ item: [{ no: 'S101', name: '深层补水护理' }], num: 2, amount: 29_800 }]
  const saved = {
    reservationId,
    userId,
    customerId: customer!.id,
    helper: ['许知夏'],
    remark: '换季',
    items,
    serviceExt: line.serviceItems,
    purchaseKpi: 59_600,
    kpi: 100,
  }
  const save = (person: typeof owner, batchList: object[]) =>
    ask(person, `PATCH ${path}/user_day_kpi_detail/`, { optType: 'batchSaveByUser', day: time, shopId, userId, batchList })
  const find = async () => (await getDay(adviser, time)).lines.find(each => each.reservationId === reservationId)!

  // The valid line comes first, so it would be saved if lines were stored one by one. Reading the
  // remark again below shows that neither refused request left a trace.
  expect((await save(adviser, [saved, { ...saved, reservationId: 1 }])).code).toBe('NOT_FOUND')
  expect((await save(adviser, [{ ...saved, items: [{ ...items[0], num: 0 }] }])).code).toBe('INVALID_PARAMS')
  expect((await find()).remark).toBe(line.remark)
  expect((await save(adviser, [saved])).code).toBe('SUCCESS')
  // The amounts are sent in fen and returned in yuan: 59600 becomes 596. The list of helpers comes
  // back as one name.
  expect(await find()).toMatchObject({ remark: '换季', helper: '许知夏', purchaseKpi: 596, items: [{ num: 2, isComplete: 'N' }] })

  const past = salon.reservations.where(
    each => each.shopId === shopId && each.startTime < midnight(now) && !!each.customerId && each.userId === userId,
  )[0]!
  // Sends the past booking's own customer, so that the date is the reason for the refusal and not
  // a customer who doesn't match.
  expect((await save(adviser, [{ ...saved, reservationId: past.id, customerId: past.customerId }])).code).toBe('INVALID_PARAMS')
})

test('without a cash target of their own, advisers have the sum of their group’s targets', async () => {
  const date = new Date(now)
  const query = `shopId=${shopId}&year=${date.getFullYear()}&month=${date.getMonth() + 1}&pageNum=1&pageSize=20`
  const { shopKpiTotalVOList: totals = [] } = firstOf(
    (await ask<EmployeeMonth[]>(adviser, `GET /report/${salon.id}/shop_kpi?${query}`)).content,
  )
  // This report gives the target in yuan, while the phase plan uses fen.
  const target = Number(totals.find(({ kpiType }) => kpiType === 'CASH')!.kpiTarget) * 100
  expect(target).toBeGreaterThan(0)
  expect((await getDay()).monthKpiTarget!.cashKpiTarget).toBe(target)

  // The app always sends both targets, even if the adviser has only changed one.
  const month = { year: date.getFullYear(), month: date.getMonth() + 1 }
  const kpi = { CONSUME_TIMES_KPI: 9, CASH_KPI: target }
  expect((await ask(adviser, `PATCH ${path}/first/user_month_kpi`, { userId: adviserId, shopId, ...month, kpi })).code).toBe('SUCCESS')
  // Raises the adviser's target as an employee after the save. The month's cash target only rises
  // with it if the unchanged value sent above wasn't stored.
  storeTarget(salon, { ...month, userId: adviserId, positionNo: 'FIRST', kpiType: 'CASH', kpi: 1_000_000 })
  const { cashKpiTarget, consumeTimesKpiTarget } = (await getDay()).monthKpiTarget!
  expect(consumeTimesKpiTarget).toBe(9)
  expect(cashKpiTarget).toBeGreaterThan(target)
})

test('advisers set their own targets, and beauticians see none', async () => {
  const kpi = { CONSUME_TIMES_KPI: 7, CASH_KPI: 1234 }
  const save = (person: typeof owner, userId: number, time = now) =>
    ask(person, `PATCH ${path}/first/user_day_kpi`, { userId, shopId, day: time, kpi })
  // Another adviser of the same shop, so that the refusal is about the person and not the shop.
  const other = salon.staff.where(each => each.shopId === shopId && !!each.groupUserNos && each.id !== adviserId)[0]!
  expect((await save(adviser, other.id)).code).toBe('AUTHORITY_FAIL')
  // The date is checked before the permissions, so yesterday gives `INVALID_PARAMS`.
  expect((await save(headOffice, adviserId, now - day)).code).toBe('INVALID_PARAMS')
  expect((await save(adviser, adviserId)).code).toBe('SUCCESS')
  // The owner reads the targets that the adviser saved, so they are visible to others too.
  expect((await getDay(owner)).dayKpiTarget).toMatchObject({ consumeTimesKpiTarget: 7, cashKpiTarget: 1234 })

  await expect(getDay(beautician)).rejects.toThrow()
})
