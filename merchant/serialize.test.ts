// @vitest-environment node
import { expect, test } from 'vitest'
import { isRecord } from '@/core/json'
import type { Id } from '@/core/wire'
import { lanxin } from './demo/people'
import { allRoutes } from './main-server'
import { firstOf, firstId } from './salon/table'
import { adviser, beautician, openTestServer, owner } from './test-server'

const { ask, backend } = await openTestServer()
const { assessments, contacts, customers, events, propertys, serviceAccounts, staff } = backend.salons.get(lanxin)!
const first = firstId(lanxin)
/** Number of records of each kind that are requested by id. */
const ids = 10

const period = { startTime: 1, endTime: Date.now() + 1e10 }
const search = { shopIds: [11], pageNum: 1, pageSize: 10_000 }
const [review] = assessments.where(({ customerId }) => customers.get(customerId)!.shopId === 11)
const [asset] = propertys.where(({ shopId }) => shopId === 11)

/** Parameters that an endpoint needs in addition to the usual ones. For a search, these are the only ones. */
const parameters: Record<string, object> = {
  'POST customer/search_new': search,
  'POST daily_action': { ...search, ...period },
  'POST userAction': [{ module: 'APPROVAL', params: {} }],
  'POST monthly_action': { ...search, ...period },
  'POST monthly_action_detail': { ...search, ...period },
  'GET assessment_detail': { id: review!.id },
  'GET batch_add_customer_task_detail': { taskId: 1, type: 'QUERY_ALL' },
  'GET chat_list': { customerWechatId: first },
  'GET customer_by_dm': { mobilePrefix: '199', mobileSuffix: customers.get(first)!.mobile.slice(-4) },
  'GET daily_kpi_flow': { shopIdList: 11 },
  'GET external_contact': { userId: contacts.get(first)!.weComCustomerId },
  'GET property_history': { queryType: 'SERVICE' },
  'GET property_history/:propertyId': { customerId: asset!.customerId },
  'GET shop_wechat/getQrcode': { appId: serviceAccounts.get(first)!.appId },
  'GET user_authority_action': { optType: 'submit' },
  'GET user_ranking': { kpiType: 'CASH' },
  'GET user_ranking_detail': { kpiType: 'CASH' },
  'GET vi/customer': { kpiCode: 'viClk' },
}

/** First of the requested ids, for endpoints whose usual first records can all belong to other shops. */
const firstIds: Record<string, Id> = {
  'GET event_detail/:id': events.where(({ customerId }) => customers.get(customerId)!.shopId === 11)[0]!.id,
}

/** Endpoints that aren't tested, because their replies contain no customers. */
const withoutCustomers = `
  GET account/:id, GET system_version_history/:id, GET sms_code, GET qr_code, GET log_remind, GET repayment, GET wechat_sns,
  GET wechat_sns/:id, GET ai_dialogue/:id, GET dialogue_detail/:id, GET sop_history, GET sop_history_detail, POST check_login,
  POST webcast_qr_code`
  .split(',')
  .map(name => name.trim())

const nameOf = (endpoint: string) => endpoint.replace(/\/.*?\{merchantId\}\/+/, '')

/** Returns the endpoints that return data: each GET, and each POST with which the web app reads something. */
function listReads() {
  const endpoints: string[] = []
  const collect = (endpoint: string) => void (endpoint.startsWith('GET') && endpoints.push(endpoint))
  for (const routes of allRoutes) routes({ forStaff: collect, forStaffWith: () => collect, forAnyone: () => undefined } as never, backend)
  const sources = import.meta.glob<string>('../web/**/calls/*.ts', { query: '?raw', import: 'default', eager: true })
  const calls = Object.values(sources).flatMap(source => [...source.matchAll(/\bread<[^]*?'((?:GET|POST) \/[^'?]*)/g)])
  endpoints.push(...calls.map(([, address]) => address!).filter(address => address.startsWith('POST')))
  return endpoints.filter(endpoint => endpoint.includes('{merchantId}') && !withoutCustomers.includes(nameOf(endpoint)))
}

/** Sends requests to an endpoint as an employee, for the first records if the path contains an id. Returns the successful replies. */
async function readAll(person: typeof owner, endpoint: string, customerId: Id) {
  const { id: userId } = firstOf(staff.where(({ mobile }) => mobile === person.mobile))
  const now = new Date()
  const usual = {
    ...search,
    ...period,
    shopId: 11,
    userId,
    customerId,
    qyrCustomerId: customerId,
    year: now.getFullYear(),
    month: now.getMonth() + 1,
  }
  const isSearch = endpoint.startsWith('POST')
  const own = parameters[nameOf(endpoint)]
  const sent = isSearch && own ? own : { ...usual, startTs: period.startTime, endTs: period.endTime, ...own }
  const texts: string[] = []
  for (let place = 0; place < (endpoint.includes(':') ? ids : 1); place++) {
    const path = endpoint.replace('{merchantId}', String(lanxin)).replace(/:\w+/, String((firstIds[nameOf(endpoint)] ?? first) + place))
    const query = new URLSearchParams(Object.entries(sent).map(([name, value]) => [name, String(value)]))
    const reply = await (isSearch ? ask(person, path, sent) : ask(person, `${path}?${query}`))
    if (reply.code === 'SUCCESS') texts.push(JSON.stringify(reply.content))
  }
  return texts
}

async function findHidden(person: typeof owner) {
  const hidden = new Set<Id>()
  for (const { id } of customers.values()) {
    if ((await ask(person, `GET /customer/${lanxin}/customer/${id}`)).code !== 'SUCCESS') hidden.add(id)
  }
  return hidden
}

/** Returns data of hidden customers that a reply contains: their mobile numbers, and records with more than the public fields. */
function findLeaks(text: string, hidden: Set<Id>) {
  const shown = new Set(customers.where(({ id }) => !hidden.has(id)).map(({ mobile }) => mobile))
  const secrets = new Set([...hidden].map(id => customers.get(id)!.mobile).filter(mobile => !shown.has(mobile)))
  const leaks = [...text.matchAll(/\b1\d{10}\b/g)].map(([mobile]) => mobile).filter(mobile => secrets.has(mobile))
  JSON.parse(text, (_, value: unknown) => {
    if (isRecord(value) && 'stage' in value && hidden.has(Number(value.customerId ?? value.id))) leaks.push(String(value.name))
    return value
  })
  return leaks
}

test('replies contain only the names of customers whom the employee may not see', async () => {
  const answered = new Set<string>()
  for (const person of [beautician, adviser, owner]) {
    // The owner may open all customers, and is only needed for endpoints that others can't use.
    const hidden = person === owner ? new Set<Id>() : await findHidden(person)
    const { id } = firstOf(customers.where(each => !hidden.has(each.id) && each.isPolling === 'N'))
    for (const endpoint of listReads()) {
      const replies = await readAll(person, endpoint, id)
      if (replies.length) answered.add(endpoint)
      expect([endpoint, person.title, replies.flatMap(text => findLeaks(text, hidden))]).toEqual([endpoint, person.title, []])
    }
  }
  // An endpoint without a successful reply needs other parameters.
  expect(listReads().filter(endpoint => !answered.has(endpoint))).toEqual([])
}, 120_000)
