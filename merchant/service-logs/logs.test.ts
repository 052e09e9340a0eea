// @vitest-environment node
import { expect, test } from 'vitest'
import type { LogSummary, VisitToLog } from '@/core/records/audit'
import type { ServiceBill, ServiceLog } from '@/core/records/service-log'
import { lanxin } from '../demo/people'
import { answerFilter } from './answers'
import { logTemplates } from '../config/log-templates'
import { firstOf, take } from '../salon/table'
import { midnight } from '../salon/time'
import { adviser, beautician, headOffice, openTestServer, owner } from '../test-server'

const { backend, ask } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const path = `/customer/${lanxin}`
const { id: userId } = firstOf(salon.staff.where(each => each.mobile === beautician.mobile))
const week = { startTime: midnight(Date.now(), -7), endTime: Date.now() }
const shop = { shopId: 11, ...week }
const asQuery = (query: object) => new URLSearchParams(query as Record<string, string>)

/** Returns the visits that need a service log: all, or only those with ("Y") or without a log ("N"). */
const bills = async (isFill?: 'Y' | 'N', person = beautician) =>
  (
    await ask<{ list: ServiceBill[]; unFillCount: number; fillCount: number }>(person, `POST ${path}/service_log`, {
      ...shop,
      userIds: [userId],
      isFill,
      pageNum: 1,
      pageSize: 50,
    })
  ).content
const logs = async (query: object, person = beautician) => (await ask<ServiceLog[]>(person, `GET ${path}/log?${asQuery(query)}`)).content
const content = (value: string) => logTemplates[0]!.content.map(item => ({ ...item, value: item.type === 'text' ? value : '' }))
const write = ({ billId, billNo, customer }: ServiceBill, value: string, person = beautician) =>
  ask(person, `POST ${path}/log`, {
    billId,
    billNo,
    billUserId: billId,
    logTplCode: 'FACE',
    logTplName: '',
    isVisible: 'N',
    customerId: customer!.id,
    consumeTime: '',
    content: content(value),
  })
const newsOf = (person: typeof owner) => {
  const { id } = firstOf(salon.staff.where(each => each.mobile === person.mobile))
  return salon.messages.where(each => each.userId === id).at(-1)
}

/** Returns the numbers of visits, written logs and missing logs from each of the pages that show them. */
async function countEverywhere() {
  const { unFillCount, fillCount } = await bills()
  const { content: status } = await ask<{ id: number; taskCount: number; fillCount: number; unFillCount: number }[]>(
    owner,
    `POST ${path}/user_logs_status`,
    { ...shop, orderCloums: 'finishRate', orderSorts: 'DESC' },
  )
  const { content: waiting } = await ask<{ logFillStatus: { waitCount: number; finishCount: number } }>(owner, `POST ${path}/wait_logs`, {
    ...shop,
    userIds: [userId],
    pageNum: 1,
    pageSize: 10,
  })
  const { content: summary } = await ask<LogSummary>(headOffice, `GET ${path}/customer_log_summary?${asQuery(shop)}`)
  const { content: visits } = await ask<{ userServiceList: VisitToLog[] }>(
    owner,
    `GET /cashier/${lanxin}/user_service_times?${asQuery({ startTs: week.startTime, endTs: week.endTime, shopIdList: 11, userId })}`,
  )
  const row = status.find(({ id }) => id === userId)!
  const audited = (code: string) =>
    summary.data!.find(each => each.userId === userId)!.detailList!.find(each => each.logTplCode === code)!.count!
  const total = (code: string) => summary.count!.find(each => each.logTplCode === code)!.count!
  const sum = (code: string) =>
    summary.data!.reduce((whole, { detailList }) => whole + detailList!.find(each => each.logTplCode === code)!.count!, 0)
  expect([sum('ALL'), sum('CUSTOMER_TIMES')]).toEqual([total('ALL'), total('CUSTOMER_TIMES')])
  expect(status.reduce((whole, each) => whole + each.taskCount, 0)).toBe(total('CUSTOMER_TIMES'))
  return [
    [fillCount, unFillCount],
    [row.fillCount, row.unFillCount],
    [waiting.logFillStatus.finishCount, waiting.logFillStatus.waitCount],
    [audited('CUSTOMER_TIMES') - audited('notFilledNum'), audited('notFilledNum')],
    ['Y', 'N'].map(isLog => visits.userServiceList.filter(each => each.isLog === isLog).length),
  ]
}

test('written and missing logs are the same on every page, also after a new log', async () => {
  const counts = await countEverywhere()
  const [written, missing] = take(firstOf(counts), 2)
  expect([written, missing].every(count => count > 0)).toBe(true)
  for (const pair of counts) expect(pair).toEqual([written, missing])

  const bill = firstOf((await bills('N')).list)
  expect((await write(bill, '皮肤稳定')).code).toBe('SUCCESS')
  expect((await write(bill, '又写了一次')).code).toBe('LOG_EXISTS')
  for (const pair of await countEverywhere()) expect(pair).toEqual([written + 1, missing - 1])
  expect(newsOf(adviser)!.content).toContain(`${beautician.name}填写了${bill.customer!.name}`)

  // A visit whose bill was cancelled needs no log.
  salon.bills.get((await bills('N')).list[0]!.billId)!.status = 'CANCEL'
  for (const pair of await countEverywhere()) expect(pair).toEqual([written + 1, missing - 2])
})

test('a change keeps the log’s other fields; deleting needs a permission', async () => {
  const { logId: id, customer, log } = firstOf((await bills('Y')).list)
  const change = (method: string, body: object, person = beautician) => ask(person, `${method} ${path}/log/${id}`, { id, ...body })
  const read = async () => (await ask<ServiceLog[]>(owner, `GET ${path}/customer_service_log?id=${id}`)).content[0]
  await change('PUT', { content: content('改过了'), consumeTime: '' })
  expect(await read()).toMatchObject({ billNo: log!.billNo, consumeTime: log!.consumeTime, isVisible: 'N', content: content('改过了') })
  await change('PATCH', { isVisible: 'Y' })
  await ask(beautician, `PATCH ${path}/update_top/${id}`, { optType: 'TOP' })
  expect((await logs({ customerId: customer!.id }))[0]).toMatchObject({ id, isTop: 'Y', isVisible: 'Y', content: content('改过了') })

  salon.logs.get(id!)!.createTs = 0
  expect((await change('PUT', { status: 'DELETED' })).code).toBe('AUTHORITY_FAIL')
  for (const _ of [1, 2]) expect((await change('PUT', { status: 'DELETED' }, owner)).code).toBe('SUCCESS')
  expect(await read()).toBeUndefined()
  expect((await bills('N')).list.some(({ billId }) => billId === log!.billId)).toBe(true)
})

test('employees can read logs of themselves, their group or shop, and of their customers', async () => {
  const authors = async (person: typeof owner) => new Set((await logs({ ...week }, person)).map(each => each.serviceUser!.id))
  expect([...(await authors(beautician))]).toEqual([userId])
  const shopOf = (id: number) => salon.staff.get(id)!.shopId
  const customerShopOf = (log: { customerId: number }) => salon.customers.get(log.customerId)!.shopId
  expect(new Set([...(await authors(owner))].map(shopOf))).toEqual(new Set([11]))
  expect(new Set([...(await authors(headOffice))].map(shopOf)).size).toBe(3)

  const foreign = firstOf(salon.logs.where(log => shopOf(log.userId) === 12 && customerShopOf(log) === 12))
  for (const request of [`GET ${path}/customer_service_log?id=${foreign.id}`, `PATCH ${path}/update_top/${foreign.id}`]) {
    expect((await ask(owner, request, request.startsWith('P') ? { optType: 'TOP' } : undefined)).code).toBe('AUTHORITY_FAIL')
  }
  const helped = firstOf(salon.logs.where(log => shopOf(log.userId) === 12 && customerShopOf(log) === 11))
  expect((await logs({ customerId: helped.customerId, shopId: 11 }, owner)).find(({ id }) => id === helped.id)).toMatchObject({
    isCrossShop: 'Y',
  })
})

test('employees are reminded of missing logs and notified of annotations, which only their author can change', async () => {
  const missing = firstOf((await bills('N')).list)
  const { billId, customer, serviceUser } = missing
  const remind = asQuery({ userId, userNo: serviceUser!.no, shopId: 11, customerId: customer!.id, serviceTime: '2026-01-01', billId })
  expect((await ask(adviser, `GET ${path}/log_remind?${remind}`)).code).toBe('SUCCESS')
  expect(newsOf(beautician)!.ext).toMatchObject({ type: 'LOG_ADD', billId, userId })
  expect((await bills('N')).list[0]!.isRemindLog).toBe('Y')

  await write(missing, '补写')
  expect(newsOf(beautician)!.isRead, 'reminder').toBe('Y')
  expect((await ask(adviser, `GET ${path}/log_remind?${remind}`)).code).toBe('LOG_EXISTS')
  const { id: logId } = firstOf(await logs(week))
  const unread = async () => (await ask<LogSummary>(owner, `GET ${path}/customer_log_summary?${asQuery(shop)}`)).content.unReadCount!
  const before = await unread()
  const remark = { logId, shopId: 11, content: '写得很细', imgs: ['upload/1.png'] }
  await ask(adviser, `POST ${path}/log_annotation`, remark)
  expect(newsOf(beautician)!.ext).toEqual({ type: 'LOG_ANNOTATION', customerId: customer!.id, logId })
  expect(await unread()).toBe(before + 1)
  await ask(owner, `POST ${path}/read_log`, shop)
  expect(await unread()).toBe(0)

  const annotationsOf = async () => (await logs(week))[0]!.annotations!
  const { id } = firstOf(await annotationsOf())
  const change = (person: typeof owner, body: object) => ask(person, `PATCH ${path}/log_annotation/${id}`, body)
  expect((await change(owner, { content: '不是我的' })).code).toBe('AUTHORITY_FAIL')
  await change(adviser, { imgs: [] })
  expect(await annotationsOf()).toMatchObject([{ content: '写得很细', imgs: [] }])
  await change(adviser, { status: 'DELETE' })
  expect(await annotationsOf()).toEqual([])
  expect((await change(adviser, { content: '在另一台手机上修改' })).code).toBe('NOT_FOUND')
})

test.each([
  ['0', '首次', true],
  ['0', '疗程中/疗程结束', false],
  ['1', '敏感性/干性', true],
  ['1', '油性', false],
  ['2', '40/50', true],
  ['2', 'null/40', false],
  ['2', '42', true],
  ['2', '43', false],
  ['6', '毛孔粗大', true],
  ['6', '泛红敏感', false],
  ['20', '水润', true],
  ['22', '玻尿酸', true],
  ['22', '面膜', false],
  ['25', '2026-01-01/2026-01-15', true],
  ['25', '2026-01-16', false],
  ['26', '18:00/19:00', true],
  ['26', '18:40/19:00', false],
  ['-1', '2026-01-01/2026-01-01', true],
  ['-1', '2026-01-02', false],
  ['-1,0', '2026-01-01,首次/疗程中', true],
  ['0,2', '首次,50/60', false],
  ['20', encodeURI('水润'), true],
  ['20', '100%', false],
  ['20', encodeURI('额头%2F鼻翼'), true],
  ['6', encodeURI('油腻/泛红%2C刺痛'), true],
])('a search for %s with %s', (logTplParamKeys, logTplParamValues, isFound) => {
  const template = logTemplates.at(-1)!
  const answers: Record<number, string> = {
    0: '首次',
    1: '["SENSITIVE"]',
    2: '42.5',
    6: '["干燥缺水","毛孔粗大","泛红,刺痛"]',
    20: '护理后皮肤水润，额头/鼻翼偏油',
    22: '[{"id":1,"name":"玻尿酸精华"}]',
    25: '2026/01/15',
    26: '2026-01-01 18:30:00',
  }
  const log = firstOf([...salon.logs.values()])
  const written = {
    ...log,
    createTs: new Date(2026, 0, 1, 20).getTime(),
    content: template.content.map((item, place) => ({ ...item, value: answers[place] ?? '' })),
  }
  expect(answerFilter({ logTplParamKeys, logTplParamValues }, template)(written)).toBe(isFound)
})
