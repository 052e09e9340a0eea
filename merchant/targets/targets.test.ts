// @vitest-environment node
import { expect, test } from 'vitest'
import type { EmployeeDay, EmployeeMonth, EmployeeTargets, EmployeeTargetSummary, KpiTotals, SetTarget } from '@/core/records/kpi'
import { lanxin } from '../demo/people'
import { firstOf } from '../salon/table'
import { adviser, beautician, headOffice, openTestServer, owner } from '../test-server'

const { ask, backend } = await openTestServer()
const now = new Date()
const department = 'shopId=11&departmentNo=FACE'
const thisMonth = `${department}&year=${now.getFullYear()}&month=${now.getMonth() + 1}`
const next = new Date(now.getFullYear(), now.getMonth() + 1)
const nextMonth = { year: next.getFullYear(), month: next.getMonth() + 1 }
const getMonths = async (who: typeof owner, month = thisMonth, pageSize = 20) =>
  (await ask<EmployeeMonth[]>(who, `GET /report/${lanxin}/shop_kpi?${month}&pageNum=1&pageSize=${pageSize}`)).content

test.each([
  ['owner', owner],
  ['adviser', adviser],
  ['beautician', beautician],
])('the totals of the %s are those of the home page', async (_, who) => {
  const { shopKpiTotalVOList: totals = [] } = firstOf(await getMonths(who))
  const home = (await ask<KpiTotals>(who, `GET /cashier/${lanxin}/user_kpi/total?shopIdList=11&departmentNo=FACE`)).content
  const valueOf = (code: string) => Math.round(Number(totals.find(({ kpiType }) => kpiType === code)!.kpiValue) * 100)
  expect([valueOf('CASH'), valueOf('CONSUME'), valueOf('CUSTOMER_TIMES')]).toEqual([
    home.totalCash,
    home.totalConsume,
    home.totalCustomerTimes,
  ])
  // At the beginning of a month, a beautician may not have had a customer yet.
  if (now.getDate() > 2) expect(home.totalConsume).toBeGreaterThan(0)
})

test('the rows of a department add up to its totals, with helpers from other shops and employees in two positions', async () => {
  const months = [-1, 0].map(shift => new Date(now.getFullYear(), now.getMonth() + shift))
  const shops = backend.salons.get(lanxin)!.shops.slice(0, 3)
  for (const [month, { id: shopId }] of months.flatMap(month => shops.map(shop => [month, shop] as const))) {
    const rows = await getMonths(headOffice, `shopId=${shopId}&year=${month.getFullYear()}&month=${month.getMonth() + 1}`, 500)
    for (const { kpiType, kpiValue, kpiTarget } of rows[0]!.shopKpiTotalVOList!.filter(each => each.kpiType !== 'CUSTOMER_COUNT')) {
      const figures = rows.map(({ shopKpiVOList }) => shopKpiVOList.find(each => each.kpiType === kpiType)!)
      expect(
        figures.reduce((sum, each) => sum + Number(each.kpiValue), 0),
        `${shopId} ${kpiType}`,
      ).toBeCloseTo(Number(kpiValue), 1)
      expect(figures.reduce((sum, each) => sum + Number(each.kpiTarget), 0)).toBe(Number(kpiTarget))
    }
  }
})

test('an employee’s last day, month and targets for customers say the same', async () => {
  const month = (await getMonths(owner)).find(({ position }) => position === 'SECOND')!
  const cash = month.shopKpiVOList.find(({ kpiType }) => kpiType === 'CASH')!
  const days = (await ask<EmployeeDay[]>(owner, `GET /report/${lanxin}/user_kpi?${thisMonth}&userId=${month.userId}`)).content
  const figures = days.flatMap(({ userKpiVoList }) => userKpiVoList.filter(({ kpiType }) => kpiType === 'CASH'))
  expect(figures).toHaveLength(now.getDate())
  expect([figures.at(-1)!.kpiCumulative, days[0]!.cash]).toEqual([cash.kpiValue, cash.kpiTarget])

  const one = (
    await ask<EmployeeTargetSummary>(
      owner,
      `GET /user/${lanxin}/user_kpi_detail?${thisMonth}&scene=APP_QUERY_ONE&userId=${month.userId}&pageNum=1&pageSize=500`,
    )
  ).content
  expect([one.perf, one.kpi]).toEqual([Math.round(Number(cash.kpiValue) * 100), Number(cash.kpiTarget)])
  const all = (await ask<{ data: EmployeeTargets[] }>(owner, `GET /user/${lanxin}/user_kpi_detail?${thisMonth}&scene=APP_QUERY_ALL`))
    .content
  expect(all.data.find(({ userId }) => userId === month.userId)!.data).toEqual(one.data)
})

test('targets are saved once and all together, and only by those who may set them', async () => {
  const path = `/user/${lanxin}/user_kpi_config`
  const query = `GET ${path}?${department}&year=${nextMonth.year}&month=${nextMonth.month}`
  const entries = (await ask<SetTarget[]>(owner, query)).content
  expect(entries.length).toBeGreaterThan(3)
  expect(entries.every(({ kpiType }) => !kpiType)).toBe(true)

  const own = firstOf(await getMonths(beautician))
  const target = { ...entries.find(({ userId }) => userId === own.userId)!, kpiType: 'CASH', kpi: '30000' }
  expect((await ask(owner, `POST ${path}?dataRole=SHOP`, [target, { ...target, kpiType: 'CARD', kpi: '0' }])).code).toBe('INVALID_PARAMS')
  for (const wrong of [{ positionNo: 'FIRST' }, { year: 2024 }])
    expect((await ask(owner, `POST ${path}?dataRole=SHOP`, [{ ...target, ...wrong }])).code).toBe('INVALID_PARAMS')
  expect((await ask(beautician, `POST ${path}?dataRole=SECOND`, [target])).code).toBe('AUTHORITY_FAIL')
  expect((await ask<SetTarget[]>(owner, query)).content).toHaveLength(entries.length)

  for (const kpi of ['30000', '30000']) expect((await ask(owner, `POST ${path}?dataRole=SHOP`, [{ ...target, kpi }])).code).toBe('SUCCESS')
  expect((await ask<SetTarget[]>(owner, query)).content.flatMap(({ kpi }) => kpi ?? [])).toEqual(['30000'])
})
