import type { FastifyRequest } from 'fastify'
import type { getWeComCustomerDetail, getWeComCustomers, getWeUserCustomers, updateWeComCustomer } from '@/core/calls/wecom'
import type { WeComContact, WeComContactQuery } from '@/core/records/wecom'
import type { Id } from '@/core/wire'
import { choices, type Routes, type StaffCall } from '../api'
import { classesOf } from '../customer-search'
import { clientOf } from '../http'
import { found, ok, page, Refusal } from '../replies'
import type { Contact, Customer } from '../salon/records'
import { listOf } from '../scope'
import { shopName } from '../sign-in/accounts'
import { seesShop } from '../sign-in/roles'
import { anyBrowser } from '../sign-in/sessions'
import type { Wecom } from '../sign-in/wecom-users'

/** The employees whose contacts are requested. Only managers may see those of others. */
function requestedStaff({ salon, me, role, query }: StaffCall<WeComContactQuery>, wecom: Wecom): Id[] {
  const requested = wecom.staffIdsOf(query.weComUserId, salon)
  if (!query.weComUserId || requested.includes(me.id)) return [me.id]
  const isManagedByUser = (id: Id) => (role === 'MERCHANT' || role === 'SHOP') && seesShop(me, salon.staff.get(id)?.shopId)
  if (!requested.every(isManagedByUser)) throw new Refusal('AUTHORITY_FAIL', '您没有查看权限')
  return requested
}

/** The filters of a list of contacts. */
const filters: Record<string, (contact: Contact, wanted: string, customer?: Customer) => unknown> = {
  weComCustomerId: ({ weComCustomerId }, wanted) => weComCustomerId === wanted,
  keyword: ({ weComCustomerName }, wanted) => weComCustomerName.toLowerCase().includes(wanted.trim().toLowerCase()),
  isBind: ({ qyrCustomerId }, wanted) => !!qyrCustomerId === (wanted === 'Y'),
  // No contact has removed an employee yet.
  deletedStatus: (_, wanted) => wanted !== 'Y',
  shopId: (_, wanted, customer) => !(Number(wanted) > 0) || !customer || customer.shopId === Number(wanted),
  stage: (_, wanted, customer) => customer && listOf(wanted).includes(customer.stage),
  classifyCodes: (_, wanted, customer) => customer && listOf(wanted).some(code => classesOf(customer).includes(code)),
  qyrTags: (_, wanted, customer) => listOf(wanted).some(code => customer?.tags.some(tag => tag.code === code)),
  weComTags: ({ weComTagList }, wanted) => listOf(wanted).some(name => weComTagList?.some(({ weTagName }) => weTagName === name)),
}

/** Contacts as WeCom sends them, with full addresses of the pictures. */
const toWire = (contact: Contact, { headers }: FastifyRequest): WeComContact =>
  ({ ...contact, avatar: contact.avatar && `http://${headers.host}/${contact.avatar}` })

/** The employees' contacts in WeCom. */
export const contactRoutes: Routes = ({ forStaff }, { wecom }) => {
  forStaff<typeof getWeComCustomers>('GET /wecom/{merchantId}/we_com_user_customer', call => {
    const { salon, request } = call
    const staff = requestedStaff(call, wecom)
    const query = call.query as Record<string, string>
    const wanted = Object.entries(query).filter(([name, value]) => Object.hasOwn(filters, name) && value)
    const contacts = salon.contacts.where(contact => {
      const customer = salon.customers.get(contact.qyrCustomerId!)
      return staff.includes(contact.qyrUserId) && wanted.every(([name, value]) => filters[name](contact, value, customer))
    })
    const { content, count } = page(contacts, query)
    return ok(content.map(each => ({ ...toWire(each, request), customer: salon.customers.get(each.qyrCustomerId!) })), { count })
  })

  forStaff<typeof getWeComCustomerDetail>('GET /wecom/{merchantId}/we_com_user_customer/detail', ({ salon, query, customer, request }) => {
    const linked = customer(query.qyrCustomerId)
    const contacts = salon.contacts.where(({ qyrCustomerId }) => qyrCustomerId === linked.id)
    return ok(contacts.map(each => ({ weCustomer: toWire(each, request), customer: linked })))
  })

  forStaff<typeof updateWeComCustomer>('PATCH /wecom/{merchantId}/we_com_user_customer/:id', ({ salon, me, id, body, customer, announceChange }) => {
    const contact = found(salon.contacts.get(id))
    if (contact.qyrUserId !== me.id) throw new Refusal('AUTHORITY_FAIL', '该联系人不是您添加的，无法操作')
    if (body.optType === 'editRemake') {
      contact.weComRemark = JSON.stringify(body.userCustomerRemark ?? {})
      announceChange('CONTACT', me.shopId)
      return ok(null, { message: '修改成功' })
    }
    if (body.optType !== 'bind') throw new Refusal('INVALID_PARAMS', '不支持的操作')
    const { id: qyrCustomerId, isInvalid } = customer(body.qyrCustomerId)
    if (isInvalid === 'Y') throw new Refusal('INVALID_PARAMS', '无效客不能绑定')
    if (contact.qyrCustomerId && contact.qyrCustomerId !== qyrCustomerId) throw new Refusal('INVALID_PARAMS', '该联系人已绑定其他顾客')
    // Other employees' contacts with the same person are linked, too.
    for (const each of salon.contacts.values()) if (each.weComCustomerId === contact.weComCustomerId) each.qyrCustomerId = qyrCustomerId
    announceChange('CONTACT', me.shopId)
    return ok(null, { message: '绑定成功' })
  })

  forStaff<typeof getWeUserCustomers>('GET /wecom/{merchantId}/we_user_customer', ({ salon, customers, query }) => {
    choices(query.optType, ['getBindCustomer'])
    const bound = new Set(salon.contacts.where(each => each.weComCustomerId === query.weComCustomerId).map(each => each.qyrCustomerId))
    return ok(customers().filter(({ id }) => bound.has(id)).map(({ id }) => id))
  })
}

/** Sign-in with a WeCom identity. */
export const wecomRoutes: Routes = ({ forAnyone }, { sessions, wecom }) => {
  forAnyone('GET /wecom/{merchantId}/jsapi_sign', ({ params, query }) =>
    ok(wecom.sign(Number(params.merchantId), query.url ?? '')))

  forAnyone('GET /wecom/{merchantId}/auth_user_info', ({ query }) => {
    const account = wecom.redeemCode(query.code ?? '')
    if (!account) throw new Refusal('FAIL', '授权码无效或已使用')
    return ok({ userid: wecom.userId(account) })
  })

  forAnyone('GET /wecom/{merchantId}/we_com_user_mapping', ({ params, query }) => {
    const posts = wecom.findUser(query.wecomUserId)?.posts ?? []
    const roles = posts
      .filter(post => post.salon.id === Number(params.merchantId))
      .flatMap(({ salon, staff }) => (staff.levels.length ? staff.levels : [undefined]).map(level => ({
        user: staff,
        positionNo: level?.positionNo,
        shopId: staff.shopId,
        shopName: shopName(salon, staff.shopId),
        merchantId: salon.id,
      })))
    return ok(roles.map((role, index) => ({ ...role, isBindWeUser: index ? 'N' : 'Y' })))
  })

  forAnyone<{ userId: Id; wecomUserId: string }>('POST /auth/{merchantId}/wecom_login', ({ params, body, request }) => {
    const account = wecom.findUser(body.wecomUserId)
    const post = account?.posts.find(({ salon, staff }) =>
      salon.id === Number(params.merchantId) && staff.id === Number(body.userId))
    if (!account || !post) throw new Refusal('ACCOUNT_NOT_FOUND', '账号不存在')
    return ok(sessions.open({ account, ...post, device: anyBrowser, isFromWecom: true, clients: new Set([clientOf(request)]) }))
  })
}
