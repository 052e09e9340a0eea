// @vitest-environment node
import { expect, test } from 'vitest'
import type { CustomerTarget } from '@/core/records/kpi'
import type { BeauticianMonth, CustomerResult, MonthPlan, PlanLine } from '@/phase-plans/records/phase-plan'
import type { Customer } from '@/core/records/customer'
import { lanxin } from '../demo/people'
import { adviser, beautician, openTestServer, owner } from '../test-server'

const { ask, backend } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const now = new Date()
const [me] = salon.staff.where(({ mobile }) => mobile === beautician.mobile)
const monthAfter = (months: number) => {
  const date = new Date(now.getFullYear(), now.getMonth() + months)
  return { year: date.getFullYear(), month: date.getMonth() + 1 }
}
const path = `/user/${lanxin}/second/user_month_kpi`
const queryOf = ({ year, month }: { year: number; month: number }) => `shopId=${me!.shopId}&userId=${me!.id}&year=${year}&month=${month}`
const getPlan = async (who: typeof owner, month: { year: number; month: number }, more = '') =>
  (await ask<MonthPlan | null>(who, `GET ${path}_detail?${queryOf(month)}${more}`)).content

const targets = { cashKpi: 2_000_000, serviceKpi: 1_000_000, customerCountKpi: 20, customerTimesKpi: 30, newCustomerKpi: 2 }
const item = { id: 1, no: 'S1', name: '深层补水', num: 2, price: 30_000, inputPrice: 280, numPrice: 560 }

test('a plan is submitted once, refused, corrected, withdrawn and approved', async () => {
  const next = monthAfter(1)
  const customers = salon.customers
    .where(({ distributionSubUserNo, shopId, isInvalid }) => shopId === me!.shopId && distributionSubUserNo === me!.no && isInvalid === 'N')
    .slice(0, 3)
  const common = { ...next, userId: me!.id, shopId: me!.shopId, type: 'SECOND' }
  const line = {
    customerId: customers[0]!.id,
    viTags: ['VI-XSQ'],
    kpi: { customerTimesKpi: 2, cashKpi: 56_000, serviceKpi: 0 },
    ext: [item],
    serviceExt: [],
    purpose: '换季',
    helper: '',
    remark: '',
  }
  const save = (body: object) => ask(beautician, `POST ${path}?dataRole=SECOND`, { ...common, ...body })
  const plan = { kpi: targets, details: [line, { customerId: customers[1]!.id, viTags: [] }], status: 'SUBMIT' }

  expect((await ask(beautician, `POST ${path}_detail`, { ...common, ...line, kpi: { ...line.kpi, customerTimesKpi: 2.5 } })).code).toBe(
    'INVALID_PARAMS',
  )
  for (let tries = 0; tries < 2; tries++)
    expect((await ask(beautician, `POST ${path}_detail`, { ...common, ...line })).code).toBe('SUCCESS')
  const saved = (await ask<PlanLine[]>(beautician, `GET ${path}_detail?${queryOf(next)}&optType=getTargetCustomerId`)).content
  expect(saved.map(({ customerId }) => customerId)).toEqual([customers[0]!.id])

  expect((await save(plan)).code).toBe('SUCCESS')
  expect((await save(plan)).code).toBe('PLAN_SUBMITTED')
  expect(
    salon.messages.where(({ module, ext }) => module === 'VI_MONTH_KPI' && ext?.month === next.month && ext?.userId === me!.id),
  ).toHaveLength(1)

  const submitted = (await getPlan(adviser, next))!
  expect(submitted.details!.map(({ customerId, cashKpi, ext }) => [customerId, cashKpi!.target, ext?.length])).toEqual([
    [customers[0]!.id, 56_000, 1],
    [customers[1]!.id, undefined, undefined],
  ])
  const decide = (who: typeof owner, id: number, body: object) => ask(who, `PATCH ${path}/${id}`, body)
  expect((await decide(beautician, submitted.id, { status: 'FINALIZE' })).code).toBe('AUTHORITY_FAIL')
  expect((await decide(adviser, submitted.id, { status: 'REFUSE', refuseReason: ' ' })).code).toBe('INVALID_PARAMS')
  expect((await decide(adviser, submitted.id, { status: 'REFUSE', refuseReason: '目标偏低' })).code).toBe('SUCCESS')
  expect((await decide(owner, submitted.id, { status: 'REFUSE', refuseReason: '人次偏低' })).code).toBe('PLAN_DECIDED')
  expect(await getPlan(beautician, next)).toBeNull()
  expect(await getPlan(beautician, next, '&status=REFUSE')).toMatchObject({ refuseReason: '目标偏低', cashKpi: { target: 2_000_000 } })

  await save(plan)
  const again = (await getPlan(adviser, next))!
  expect((await decide(beautician, again.id, { status: 'CANCEL' })).code).toBe('SUCCESS')
  expect((await decide(adviser, again.id, { status: 'FINALIZE' })).code).toBe('PLAN_DECIDED')
  await save({ ...plan, kpi: { ...targets, cashKpi: 3_000_000 } })
  const last = (await getPlan(adviser, next))!
  expect((await decide(adviser, last.id, { status: 'FINALIZE' })).code).toBe('SUCCESS')
  expect(await getPlan(beautician, next)).toMatchObject({ status: 'FINALIZE', cashKpi: { target: 3_000_000 } })

  // The customer's page shows the same target as the plan.
  const [target] = (
    await ask<CustomerTarget[]>(
      beautician,
      `GET /user/${lanxin}/user_kpi_detail?shopId=${me!.shopId}&year=${next.year}&month=${next.month}&customerIds=${customers[0]!.id}`,
    )
  ).content.filter(({ userId }) => userId === me!.id)
  expect(target).toMatchObject({ kpi: 560, ext: [{ itemName: '深层补水', num: 2, amount: 56_000, detailState: 'TO_FINISH' }] })
})

test('a plan can be saved after one of its customers has moved to another shop', async () => {
  const common = { ...monthAfter(2), userId: me!.id, shopId: me!.shopId, type: 'SECOND' }
  const [staying, moving] = salon.customers.where(
    ({ distributionSubUserNo, shopId, isInvalid }) => shopId === me!.shopId && distributionSubUserNo === me!.no && isInvalid === 'N',
  )
  const save = (customerIds: number[]) =>
    ask(beautician, `POST ${path}?dataRole=SECOND`, {
      ...common,
      kpi: targets,
      status: 'NORMAL',
      details: customerIds.map(customerId => ({ customerId, viTags: [] })),
    })
  const plannedIds = async () => (await getPlan(beautician, common))!.details!.map(({ customerId }) => customerId)
  await save([staying!.id, moving!.id])
  expect(await plannedIds()).toEqual([staying!.id, moving!.id])

  const { shopId } = moving!
  moving!.shopId = salon.shops.find(({ id }) => id !== shopId)!.id
  expect((await save([staying!.id, moving!.id])).code).toBe('SUCCESS')
  expect(await plannedIds()).toEqual([staying!.id])
  moving!.shopId = shopId
  expect((await save([staying!.id, 999_999_999])).code).toBe('INVALID_PARAMS')
})

test('results are those of the bills, for the beautician and each customer', async () => {
  const month = monthAfter(-1)
  const [row] = (await ask<BeauticianMonth[]>(owner, `GET ${path}?${queryOf(month)}&pageNum=1&pageSize=20`)).content
  const plan = (await getPlan(beautician, month, '&pageNum=1&pageSize=500'))!
  expect(row!.serviceKpi!.actual).toBeGreaterThan(0)
  expect(row).toMatchObject({ cashKpi: plan.cashKpi, serviceKpi: plan.serviceKpi, customerTimesKpi: plan.customerTimesKpi })

  const line = plan.details!.find(({ serviceKpi }) => serviceKpi?.actual)!
  const [startTime, endTime] = [month.month - 1, month.month].map(place => new Date(month.year, place).getTime())
  const done = (
    await ask<CustomerResult[]>(
      beautician,
      `GET /cashier/${lanxin}/user_kpi_detail?customerId=${line.customerId}&userId=${me!.id}&startTime=${startTime}&endTime=${endTime! - 1}`,
    )
  ).content
  const used = done.filter(({ extType }) => extType === 'CONSUME').reduce((sum, { amount = NaN }) => sum + amount, 0)
  expect(used).toBe(line.serviceKpi!.actual)
})

test('other phases leave a customer’s other tags alone', async () => {
  const [customer] = salon.customers.where(
    ({ distributionSubUserNo, shopId, isInvalid }) => shopId === me!.shopId && distributionSubUserNo === me!.no && isInvalid === 'N',
  )
  const tags = [
    { code: 'QUIET', name: '喜欢安静' },
    { code: 'VI-WTQ', name: '问题期' },
  ]
  await ask(beautician, `PATCH /customer/${lanxin}/customer`, { customerIds: [customer!.id], tags })
  const { content } = await ask<Customer>(beautician, `GET /customer/${lanxin}/customer/${customer!.id}`)
  expect([content.tags, content.viTags]).toEqual([tags, ['VI-WTQ']])
})
