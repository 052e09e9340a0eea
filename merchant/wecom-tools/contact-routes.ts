import type { FastifyRequest } from 'fastify'
import type {
  getWeComCustomerDetail,
  getWeComCustomers,
  getWeComCustomerSum,
  getWeComPortraitConfig,
  getWeUserCustomers,
  updateWeComCustomer,
} from '@/core/calls/wecom'
import { wecomContactChange, type WeComContact } from '@/core/records/wecom'
import type { Id } from '@/core/wire'
import { parseChoices, type Routes } from '../api'
import { found, ok, page, Refusal } from '../replies'
import type { Contact } from '../salon/records'
import type { Salon } from '../salon/salon'
import { seesShop } from '../sign-in/roles'
import { countContacts, findContacts } from './contacts'

export const contactRoutes: Routes = ({ forStaff }, { accounts, wecom }) => {
  const findWeComUserId = (salon: Salon, userId: Id) => wecom.userId(accounts.find(salon.staff.get(userId)!.mobile))

  function toWeComContact(contact: Contact, salon: Salon, request: FastifyRequest): WeComContact {
    const { hasDeletedEmployee: _, createTs: _time, mobile: _mobile, ...fields } = contact
    return {
      ...fields,
      avatar: contact.avatar && `http://${request.headers.host}/${contact.avatar}`,
      weComUserId: findWeComUserId(salon, contact.qyrUserId),
    }
  }

  forStaff<typeof getWeComCustomers>('GET /wecom/{merchantId}/we_com_user_customer', call => {
    const { salon, request, query } = call
    const { content, count } = page(findContacts(call, wecom), query)
    return ok(
      content.map(each => {
        const customer = salon.customers.get(each.qyrCustomerId!)
        return { ...toWeComContact(each, salon, request), customer, users: customer?.users.map(({ no }) => ({ no })) }
      }),
      { count },
    )
  })

  forStaff<typeof getWeComCustomerSum>('GET /wecom/{merchantId}/we_com_user_customer/sum', call =>
    ok(countContacts(findContacts(call, wecom))),
  )

  forStaff<typeof getWeComCustomerDetail>('GET /wecom/{merchantId}/we_com_user_customer/detail', ({ salon, query, customer, request }) => {
    const linked = customer(query.qyrCustomerId)
    const contacts = salon.contacts.where(({ qyrCustomerId }) => qyrCustomerId === linked.id)
    return ok(contacts.map(each => ({ weCustomer: toWeComContact(each, salon, request), customer: linked })))
  })

  forStaff<typeof updateWeComCustomer>(
    'PATCH /wecom/{merchantId}/we_com_user_customer/:id',
    wecomContactChange,
    ({ salon, me, role, id, body, customer, announceChange }) => {
      const contact = found(salon.contacts.get(id))
      const isManager = (role === 'MERCHANT' || role === 'SHOP') && seesShop(me, salon.staff.get(contact.qyrUserId)?.shopId)
      if (contact.qyrUserId !== me.id && !isManager) throw new Refusal('AUTHORITY_FAIL', '该联系人不是您添加的，无法操作')
      if (body.optType === 'editRemake') {
        contact.weComRemark = JSON.stringify(body.userCustomerRemark ?? {})
        announceChange('CONTACT', me.shopId)
        return ok(null, { message: '修改成功' })
      }
      if (body.optType !== 'bind') throw new Refusal('INVALID_PARAMS', '不支持的操作')
      const { id: qyrCustomerId, isInvalid } = customer(body.qyrCustomerId)
      if (isInvalid === 'Y') throw new Refusal('INVALID_PARAMS', '无效客不能绑定')
      if (contact.qyrCustomerId && contact.qyrCustomerId !== qyrCustomerId) throw new Refusal('INVALID_PARAMS', '该联系人已绑定其他顾客')
      // Links all contacts of this person to the customer, because several employees can have added the same person.
      for (const each of salon.contacts.values()) if (each.weComCustomerId === contact.weComCustomerId) each.qyrCustomerId = qyrCustomerId
      announceChange('CONTACT', me.shopId)
      return ok(null, { message: '绑定成功' })
    },
  )

  forStaff<typeof getWeUserCustomers>('GET /wecom/{merchantId}/we_user_customer', ({ salon, customers, query }) => {
    parseChoices(query.optType, ['getBindCustomer'])
    const contacts = salon.contacts.where(each => each.weComCustomerId === query.weComCustomerId)
    const linked = new Set(salon.contacts.toJSON().map(({ qyrCustomerId }) => qyrCustomerId))
    // Whether a customer is linked to the contact, or is suggested for linking: not linked to any contact yet, with the same mobile
    // number.
    const isCandidate = ({ id, mobile }: { id: Id; mobile?: string }) =>
      contacts.some(each => each.qyrCustomerId === id || (!each.qyrCustomerId && !linked.has(id) && !!mobile && each.mobile === mobile))
    return ok(
      customers()
        .filter(isCandidate)
        .map(({ id }) => id),
    )
  })

  forStaff<typeof getWeComPortraitConfig>('GET /wecom/{merchantId}/we_com_portrait_config', () =>
    ok({
      sorts: ['isWeRemark', 'isWeTag', 'isQyrTag', 'isQyrAction', 'isQyrProfile', 'isQyrEvent'],
      isWeRemark: 'Y',
      isWeTag: 'Y',
      isQyrTag: 'Y',
      isQyrAction: 'Y',
      isQyrProfile: 'Y',
      isQyrEvent: 'Y',
    }),
  )
}
