// @vitest-environment node
import { expect, test } from 'vitest'
import type { CustomerDetail } from '@/core/records/customer'
import type { WeComContact, WeComRelation } from '@/core/records/wecom'
import { lanxin } from '../demo/people'
import { firstOf } from '../salon/table'
import { adviser, beautician, openTestServer } from '../test-server'

const { backend, ask } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const path = `/wecom/${lanxin}/we_com_user_customer`
const weComUserId = backend.wecom.userId(backend.accounts.find(adviser.mobile))

test('an adviser links a contact to a customer', async () => {
  const list = (more = '') => ask<WeComContact[]>(adviser, `GET ${path}?weComUserId=${weComUserId}&isBind=N&pageSize=20&${more}`)
  const pages = await Promise.all([1, 2, 3].map(pageNum => list(`pageNum=${pageNum}`)))
  expect(pages.map(({ content }) => content.length)).toEqual([20, 20, 5])
  const contact = firstOf(pages[2]!.content)
  const found = await list(`keyword=${encodeURIComponent(contact.weComCustomerName!)}`)
  expect(found.content.map(({ id }) => id)).toContain(contact.id)
  expect(found.count).toBeLessThan(10)

  const { id } = firstOf(
    salon.customers.where(
      each =>
        each.shopId === 11
        && each.distributionUserNo === '101'
        && each.isInvalid === 'N'
        && !salon.contacts.where(({ qyrCustomerId }) => qyrCustomerId === each.id).length,
    ),
  )
  const read = async () => (await ask<CustomerDetail>(adviser, `GET /customer/${lanxin}/customer/${id}?weComUserId=${weComUserId}`)).content
  expect(await read()).toMatchObject({ isBindWeCom: 'N', userCustomer: null })
  const bind = (person: typeof adviser) => ask(person, `PATCH ${path}/${contact.id}`, { qyrCustomerId: id, optType: 'bind' })
  expect((await bind(beautician)).code).toBe('AUTHORITY_FAIL')
  expect((await bind(adviser)).code).toBe('SUCCESS')
  expect(await read()).toMatchObject({ isBindWeCom: 'Y', userCustomer: { weComCustomerId: contact.weComCustomerId } })
  expect((await list()).count).toBe(44)
  const {
    content: [relation],
  } = await ask<WeComRelation[]>(adviser, `GET ${path}/detail?qyrCustomerId=${id}`)
  expect(relation).toMatchObject({ weCustomer: { id: contact.id }, customer: { id } })
  expect((await ask(beautician, `GET ${path}?weComUserId=${weComUserId}`)).code).toBe('AUTHORITY_FAIL')
})

test('a search of contacts doesn’t reveal the mobile number of a colleague’s customer', async () => {
  const { contacts, customers, staff } = salon
  const { id: userId } = firstOf(staff.where(({ mobile }) => mobile === beautician.mobile))
  const { qyrCustomerId } = firstOf(contacts.where(each => each.qyrUserId === userId && !!each.qyrCustomerId))
  const customer = customers.get(qyrCustomerId!)!
  const search = async () => (await ask<object[]>(beautician, `GET ${path}?keyword=${customer.mobile}`)).content.length
  expect(await search()).toBe(1)
  Object.assign(customer, { users: customer.users.filter(({ positionNo }) => positionNo !== 'SECOND'), isPolling: 'N' })
  expect(await search()).toBe(0)
})
