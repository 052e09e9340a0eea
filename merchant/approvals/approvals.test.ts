import { expect, test } from 'vitest'
import type { Approval, ApprovalList } from '@/approvals/records/approval'
import { lanxin } from '../demo/people'
import { firstOf } from '../salon/table'
import { adviser, beautician, headOffice, openTestServer, owner } from '../test-server'

const actions = `/user/${lanxin}/user_authority_action`
const waiting = `GET ${actions}?optType=app&status=AUDIT_PENDING&isQueryAll=Y&codes=`

test('only approvers decide, once, and the approved operation takes place', async () => {
  const { ask, backend } = await openTestServer()
  const listFor = async (person: typeof owner, codes = '') => (await ask<ApprovalList>(person, waiting + codes)).content.list
  const decide = (person: typeof owner, optType: string, ...recordIds: unknown[]) => ask(person, `POST ${actions}`, { recordIds, optType })

  const { id, params } = firstOf(await listFor(owner, 'LS101'))
  expect(await listFor(adviser)).toEqual([])
  for (const person of [adviser, beautician]) expect(await decide(person, 'audit', id)).toMatchObject({ code: 'AUTHORITY_FAIL' })
  const salon = backend.salons.get(lanxin)!
  const bill = salon.bills.get(params!.id!)!
  expect(bill.status).toBe('NORMAL')
  const course = salon.propertys.get(bill.consumeList[0]!.customerPropertyId)!
  const { times, balanceAmount } = course
  const [booking] = salon.reservations.where(({ status }) => status === 'SETTLED')
  const [log] = salon.logs.where(({ billId }) => !!billId)
  for (const record of [booking!, log!]) record.billId = bill.id

  expect(await decide(owner, 'audit', String(id))).toMatchObject({ code: 'SUCCESS' })
  expect(bill.status).toBe('CANCEL')
  expect(booking).toMatchObject({ status: 'EXPIRED', billId: undefined })
  expect(log).toMatchObject({ status: 'NORMAL', billId: undefined, consumeTime: '' })
  expect(course).toMatchObject({ times: times + 1, balanceAmount: balanceAmount + bill.consumeList[0]!.worth })
  expect(await decide(headOffice, 'refuse', id)).toMatchObject({ code: 'APPROVAL_DECIDED' })

  const refund = firstOf(await listFor(owner, 'LS103'))
  expect(await decide(headOffice, 'audit', refund.id)).toMatchObject({ code: 'AUTHORITY_FAIL' })
  const { content } = await ask<Approval>(owner, `GET /user/${lanxin}/user_authority_record/${refund.id}`)
  expect(content.status).toBe('AUDIT_PENDING')
})

test('a status that isn’t known finds no applications', async () => {
  const { ask } = await openTestServer()
  for (const status of ['constructor', 'own', ''])
    expect((await ask(beautician, `GET /user/${lanxin}/user_authority_action?status=${status}`)).code).toBe('INVALID_PARAMS')
})

test('a beautician signs in on a computer after the owner has agreed, also if an earlier application was refused', async () => {
  const { backend, send, signIn, ask } = await openTestServer()
  const uuid = backend.codes.addDevice()
  const { token, userId } = await signIn(beautician)
  const scan = () => send('POST /login', { token, body: { uuid, userId } })
  expect((await scan()).message).toContain('等待审批')
  await scan()
  async function decide(optType: string) {
    const { list } = (await ask<ApprovalList>(owner, `${waiting}QT101`)).content
    expect(list).toHaveLength(1)
    expect(backend.codes.userOf(uuid)).toBeUndefined()
    await ask(owner, `POST ${actions}`, { recordIds: [list[0]!.id], optType })
  }
  await decide('refuse')
  await scan()
  await decide('audit')
  expect(backend.codes.userOf(uuid)?.mobile).toBe(beautician.mobile)
})
