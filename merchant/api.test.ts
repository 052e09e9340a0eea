// @vitest-environment node
import { expect, test } from 'vitest'
import type { BookingSummary } from '@/core/records/audit'
import type { Bill, BillKpiRow } from '@/core/records/bill'
import type { ServiceBill } from '@/core/records/service-log'
import { lanxin, yuerong } from './demo/people'
import { firstOf } from './salon/table'
import { adviser, beautician, headOffice, openTestServer, owner } from './test-server'

const { app, backend, send, signIn } = await openTestServer()
const salon = backend.salons.get(lanxin)!

test('users get only their own work, whatever role they request', async () => {
  /** Signs the person in and requests the visits that need a service log, in a role that the person may not have. */
  const count = async (person: typeof owner, dataRole: string) => {
    const { token } = await signIn(person)
    const body = { dataRole, pageNum: 1, pageSize: 50 }
    const reply = await send<{ list: ServiceBill[] }>(`POST /customer/${lanxin}/service_log`, { token, body })
    return { total: reply.count!, list: reply.content.list }
  }
  const own = await count(beautician, 'MERCHANT')
  expect(new Set(own.list.map(({ serviceUser }) => serviceUser!.name))).toEqual(new Set([beautician.name]))
  expect(own.total).toBe((await count(beautician, 'SECOND')).total)
  const totals = [own, await count(adviser, 'FIRST'), await count(owner, 'SHOP'), await count(headOffice, 'MERCHANT')]
  expect(totals.map(each => each.total)).toEqual(totals.map(each => each.total).sort((a, b) => a - b))
  expect(new Set(totals.map(each => each.total)).size).toBe(4)
})

test('customers of colleagues and other merchants can’t be read', async () => {
  const { token } = await signIn(beautician)
  const other = firstOf(salon.customers.where(customer => customer.distributionSubUserNo === '202'))
  const visits = `GET /cashier/${lanxin}/customer_service_time?customerId=${other.id}&dataRole=MERCHANT`
  expect(await send(visits, { token })).toMatchObject({ code: 'AUTHORITY_FAIL', content: null })
  expect(await send(`GET /merchant/${yuerong}`, { token })).toMatchObject({ status: 403, code: 'AUTHORITY_FAIL' })
})

test('a bill is also found by its booking, and its figures are those of its employees', async () => {
  const { token } = await signIn(beautician)
  const booking = firstOf(salon.reservations.where(each => each.status === 'SETTLED' && each.userNo === '201' && each.shopId === 11))
  const read = (id: number, type: string) => send<Bill>(`GET /cashier/${lanxin}/bill/${id}?type=${type}`, { token })
  const { content } = await read(booking.id, 'RESERVATION')
  expect(content).toEqual((await read(booking.billId!, 'BILL')).content)
  const sum = (rows: BillKpiRow[]) => rows.reduce((total, row) => total + row.cash! + row.card! + row.consume!, 0)
  expect(sum(content.billDepartmentKpiList)).toBe(sum(content.billUserKpiList))

  const other = firstOf(salon.bills.where(each => each.shopId === 12))
  expect((await read(other.id, 'BILL')).code).toBe('AUTHORITY_FAIL')
  expect((await read(1, 'RESERVATION')).code).toBe('BILL_NO_EXISTS')
})

test('the audit of bookings counts those of the user’s team', async () => {
  const count = async (person: typeof owner) => {
    const { token } = await signIn(person)
    const path = `GET /reservation/${lanxin}/reservation_summary?shopId=11`
    return Number((await send<BookingSummary>(path, { token })).content.count!.totalCountNum)
  }
  const [own, group, shop] = [await count(beautician), await count(adviser), await count(owner)]
  expect(own).toBeGreaterThan(0)
  expect(group).toBeGreaterThan(own)
  expect(shop).toBeGreaterThan(group)
})

test('a changed model is announced with a higher timestamp', async () => {
  const { token, userId } = await signIn(beautician)
  const read = () =>
    send<{ user: { id: number; introduction?: string }[] }>(`GET /cashier/${lanxin}/metadata?modules=user%2Cshop%2Cunknown`, { token })
  const before = await read()
  expect(Object.keys(before.content)).toEqual(['user', 'shop'])

  const path = `PATCH /user/${lanxin}/user`
  const body = { introduction: '擅长面部护理', name: '别人' }
  expect((await send(`${path}/${userId}`, { token, body })).code).toBe('SUCCESS')
  expect((await send(`${path}/${userId + 1}`, { token, body })).code).toBe('AUTHORITY_FAIL')

  const ping = await send(`GET /user/${lanxin}/ping`, { token })
  expect(ping.metaTs!.user).toBeGreaterThan(before.metaTs!.user!)
  const after = await read()
  expect(after.metaTs).toMatchObject({ user: ping.metaTs!.user, shop: before.metaTs!.shop })
  expect(after.content.user.find(each => each.id === userId)).toMatchObject({ introduction: '擅长面部护理', name: beautician.name })
})

test('a repeated request changes nothing and gets the first reply, even if the first is still running', async () => {
  const { token } = await signIn(beautician)
  const { id: customerId } = firstOf(salon.customers.where(({ mobile }) => mobile === '13900000011'))
  const actionTime = Date.now()
  const add = (query: string, change = {}) =>
    send(`POST /customer/${lanxin}/action?${query}`, { token, body: { customerId, type: 'CALL', remark: ['问候'], actionTime, ...change } })
  const before = salon.actions.size

  const [first, second] = await Promise.all([add('requestId=a'), add('requestId=a')])
  expect([first.code, second.content, salon.actions.size]).toEqual(['SUCCESS', first.content, before + 1])

  expect((await add('requestId=a', { type: 'VISIT' })).code, 'another change with the same id').toBe('ALREADY_DONE')

  expect((await add('requestId=c', { type: '' })).code).toBe('INVALID_PARAMS')
  expect((await add('requestId=c')).code, 'after a refusal').toBe('SUCCESS')

  const addSeries = () => add('requestId=d', { cycles: 999, day: 1 })
  await addSeries()
  const withSeries = salon.actions.size
  expect([(await addSeries()).code, salon.actions.size], 'a change with a long reply').toEqual(['SUCCESS', withSeries])
})

test('a request with a wrong type is refused with the name of the field', async () => {
  const { token, userId } = await signIn(beautician)
  const path = `PATCH /user/${lanxin}/user/${userId}`
  expect(await send(path, { token, body: { label: ['细心', [['细心']]] } })).toMatchObject({
    code: 'INVALID_PARAMS',
    message: expect.stringContaining('label.1'),
  })
  expect(await send(path, { token, body: { avatar: null, introduction: 5 } })).toMatchObject({
    message: expect.stringContaining('introduction'),
  })
})

test.each([
  ['13900000001', 'SUCCESS'],
  ['13900000002', 'ADD_SHOP_CUSTOMER'],
  ['13900000003', 'ADD_MERCHANT_CUSTOMER'],
  ['13900000004', 'ADD_CUSTOMER_MOBILE_EXISTS'],
  ['13912345678', 'SUCCESS'],
])('the check of a mobile number: %s', async (mobile, code) => {
  const { token } = await signIn(owner)
  const query = `mobile=${mobile}&shopId=11`
  expect((await send(`GET /customer/${lanxin}/customer_mobile_check?${query}`, { token })).code).toBe(code)
})

test('only pictures can be uploaded, and the server names them', async () => {
  const { token } = await signIn(beautician)
  const png = Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex')
  const upload = (base64Img: string) => send<{ filepath: string }>(`POST /file/${lanxin}/base64Upload/`, { token, body: { base64Img } })
  const {
    content: { filepath },
  } = await upload(`data:image/jpeg;base64,${png.toString('base64')}`)
  const picture = await app.inject(`/${filepath}`)
  expect(picture.headers['content-type']).toBe('image/png')
  expect(picture.rawPayload.equals(png)).toBe(true)
  expect((await upload(Buffer.from('<svg onload="alert(1)"/>').toString('base64'))).code).toBe('INVALID_PARAMS')

  const form = new FormData()
  form.append('shopId', '0')
  form.append('files', new Blob([png]), '../../escape.html')
  const request = new Request('http://localhost/', { method: 'POST', body: form })
  const sent = await app.inject({
    method: 'POST',
    url: `/api/file/${lanxin}/uploads?isSecCheck=N`,
    headers: { authorization: `Bearer ${token}`, 'content-type': request.headers.get('content-type')! },
    payload: Buffer.from(await request.arrayBuffer()),
  })
  expect(sent.json().content).toEqual([expect.stringMatching(/^upload\/1001\/[\w-]+\.png$/)])
})

test('an upload with many fields is refused, also without a session', async () => {
  const form = new FormData()
  for (let place = 0; place < 20; place++) form.append(`field${place}`, 'x')
  const request = new Request('http://localhost/', { method: 'POST', body: form })
  const { statusCode } = await app.inject({
    method: 'POST',
    url: `/api/file/${lanxin}/mp_uploads`,
    headers: { 'content-type': request.headers.get('content-type')! },
    payload: Buffer.from(await request.arrayBuffer()),
  })
  expect(statusCode).toBe(413)
})
