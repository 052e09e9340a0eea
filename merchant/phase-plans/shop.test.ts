import { expect, test } from 'vitest'
import type { KpiTotals } from '@/core/records/kpi'
import type { CountedCustomer, ShopCountReport, ShopTargetReport } from '@/phase-plans/records/phase-report'
import { adviser, headOffice, openTestServer, owner } from '../test-server'
import { customerKinds } from './customer-counts'

const { ask, backend } = await openTestServer()
const [salon, shopId] = [...backend.salons.values()].flatMap(salon =>
  salon.staff.where(({ mobile }) => mobile === owner.mobile).map(staff => [salon, staff.shopId!] as const),
)[0]!
const now = new Date()
const thisMonth = { year: now.getFullYear(), month: now.getMonth() + 1 }
const query = `shopId=${shopId}&startTime=${new Date(now.getFullYear(), now.getMonth()).getTime()}&endTime=${now.getTime()}`

const getTargets = async (more = '') =>
  (await ask<ShopTargetReport>(owner, `GET /user/${salon.id}/report/month_target?${query}${more}`)).content

test('a shop’s results are those of the home page, and each count lists as many customers', async () => {
  const { cashKpi, serviceKpi, clkKpi } = await getTargets()
  const home = (await ask<KpiTotals>(owner, `GET /cashier/${salon.id}/user_kpi/total?shopIdList=${shopId}`)).content
  expect([cashKpi!.actual, serviceKpi!.actual]).toEqual([home.totalCash, home.totalConsume])

  const [counts] = (await ask<ShopCountReport>(owner, `GET /user/${salon.id}/report/month/shop?${query}`)).content.data!
  expect(counts!.viClkKpi).toBe(clkKpi!.actual)
  for (const kind of customerKinds) {
    const { count } = await ask<CountedCustomer[]>(owner, `GET /customer/${salon.id}/vi/customer?${query}&kpiCode=${kind}`)
    expect(count, kind).toBe(counts![`${kind}Kpi`])
  }
})

test('managers change the targets of customers and shops, but not of past months', async () => {
  const { item } = await getTargets('&sort=CASH_KPI_DESC')
  const results = item!.map(({ cashKpi }) => cashKpi!.actual!)
  expect(results).toEqual([...results].sort((one, other) => other - one))

  const kpi = { cashKpi: 1234, serviceKpi: 0, customerTimesKpi: 2 }
  const save = (person: typeof owner, change: object) =>
    ask(person, `PATCH /user/${salon.id}/user_month_kpi_detail`, { id: item![0]!.id, kpi, ...change })
  expect((await save(adviser, {})).code).toBe('AUTHORITY_FAIL')
  expect((await save(owner, { kpi: { ...kpi, customerTimesKpi: 2.5 } })).code).toBe('INVALID_PARAMS')
  expect((await save(owner, {})).code).toBe('SUCCESS')
  expect((await getTargets()).item!.find(({ id }) => id === item![0]!.id)!.cashKpi!.target).toBe(1234)

  const saveShop = (change: object) =>
    ask(headOffice, `PATCH /user/${salon.id}/shop/user_month_kpi`, { optType: 'savaClk', kpiValue: '12', shopId, ...thisMonth, ...change })
  expect((await saveShop({ year: now.getFullYear() - 1 })).code).toBe('INVALID_PARAMS')
  expect((await saveShop({})).code).toBe('SUCCESS')
  expect((await getTargets()).clkKpi!.target).toBe(12)
})
