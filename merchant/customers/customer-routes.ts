import type {
  getCustomerDetail,
  getCustomerPollingCount,
  getCustomerSmsCode,
  getCustomerSummary,
  getDistributionSummary,
  getInvitationSchemes,
  getQueryConfig,
  searchCustomers,
} from '@/core/calls/customers'
import type { getDistributionCount } from '@/core/calls/figures'
import { customerSearch } from '@/core/records/customer-lists'
import type { Id, YesNo } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import { calculateFigures, findCustomerParts, findLastPurchases } from './customer-page'
import { classesOf, findCustomers, sortCustomers } from './customer-search'
import { ok, page } from '../replies'
import { isNewlyAssigned } from '../salon/assignment'
import { savedSearches } from '../config/saved-searches'
import type { Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { isAssignedTo, listOf } from '../scope'
import { refuseUnless } from '../sign-in/roles'
import { wechatIdsOf } from '../wechat/wechat'

const invitationSchemes = [
  { id: 1, name: '老带新有礼', isDefault: 'Y' },
  { id: 2, name: '闺蜜同享', isDefault: 'N' },
]

export const toCustomerRow = (customer: Customer, { me, role }: StaffCall) => ({
  ...customer,
  newDistribution: isNewlyAssigned(customer, me, role),
})

function findWecomContact(salon: Salon, { id }: Customer, staff: Id[]) {
  const contacts = salon.contacts.where(({ qyrCustomerId }) => qyrCustomerId === id)
  const ownContact = contacts.find(({ qyrUserId }) => staff.includes(qyrUserId))
  const isBindWeCom: YesNo = contacts.length ? 'Y' : 'N'
  return { isBindWeCom, userCustomer: ownContact ? { weComCustomerId: ownContact.weComCustomerId } : null }
}

export const customerRoutes: Routes = ({ forStaff }, { wecom }) => {
  forStaff<typeof searchCustomers>('POST /customer/{merchantId}/customer/search_new', customerSearch, call => {
    const { content, count } = page(sortCustomers(findCustomers(call, call.body), call, call.body), call.body)
    const [purchases, wechatIds] = [findLastPurchases(call.salon), wechatIdsOf(call.salon)]
    const gifts = call.salon.propertys.where(({ type, times }) => type === 'BONUS' && times > 0)
    const withGift = new Set(gifts.map(({ customerId }) => customerId))
    return ok(
      content.map(customer => ({
        ...toCustomerRow(customer, call),
        lastConsumeTime: purchases.get(customer.id),
        userWxId: wechatIds.get(customer.id),
        freeTag: withGift.has(customer.id),
      })),
      { count },
    )
  })

  forStaff<typeof getCustomerDetail | typeof getCustomerSmsCode>('GET /customer/{merchantId}/customer/:id', call => {
    if (call.query.optType === 'smsCode') {
      refuseUnless(call.me, 'seeVerificationCodes')
      return ok(call.salon.smsCodes.get(call.customer(call.id).id) ?? null)
    }
    const customer = call.customerOfAnyShop(call.id)
    const modules = listOf(call.query.modules)
    const parts = Object.entries(findCustomerParts(customer, call.salon)).filter(([name]) => !modules.length || modules.includes(name))
    return ok({
      ...toCustomerRow(customer, call),
      ...calculateFigures(customer, call.salon),
      userWxId: wechatIdsOf(call.salon).get(customer.id),
      ...findWecomContact(call.salon, customer, wecom.staffIdsOf(call.query.weComUserId, call.salon)),
      ...Object.fromEntries(parts),
    })
  })

  forStaff<typeof getCustomerSummary>('GET /customer/{merchantId}/summary', ({ salon, me, customers, query }) => {
    refuseUnless(me, 'openCustomers')
    const listed = customers(query)
    const { classifyType, classify } = salon.metadata.models as Record<'classifyType' | 'classify', { code: string; typeCode: string }[]>
    return ok(
      classifyType.map(type => ({
        classifyTypeCode: type.code,
        detail: classify
          .filter(({ typeCode }) => typeCode === type.code)
          .map(({ code }) => ({ classifyCode: code, count: listed.filter(each => classesOf(each).includes(code)).length })),
      })),
    )
  })

  forStaff<typeof getDistributionCount>('GET /customer/{merchantId}/num_of_distribution_new', ({ customers, query, me, role }) =>
    ok(customers(query).filter(each => isNewlyAssigned(each, me, role)).length),
  )

  forStaff<typeof getCustomerPollingCount>('GET /customer/{merchantId}/customer_polling', ({ customers, query }) =>
    ok(customers({ ...query, internationalCustomer: 'Y' }).length),
  )

  forStaff<typeof getDistributionSummary>('GET /customer/{merchantId}/distribution_summary', ({ me, customers, query }) => {
    refuseUnless(me, 'openCustomers')
    // Ignores selected employees and `pageSize` in the query, because the response contains a count for each employee.
    const { shopIds, departments } = query
    const listed = customers({ shopIds, departments })
    const detail = new Map<string, { userNo: string; positionSeq: number; count: number }>()
    for (const { no: userNo, positionNo } of listed.flatMap(({ users }) => users)) {
      const positionSeq = positionNo === 'FIRST' ? 0 : 1
      const figure = detail.get(`${userNo}-${positionSeq}`) ?? { userNo, positionSeq, count: 0 }
      detail.set(`${userNo}-${positionSeq}`, { ...figure, count: figure.count + 1 })
    }
    return ok({
      noUserCount: listed.filter(each => !isAssignedTo(each, 'FIRST')).length,
      noSubOrThdUserCount: listed.filter(each => !isAssignedTo(each, 'SECOND')).length,
      detail: [...detail.values()],
    })
  })

  forStaff<typeof getQueryConfig>('GET /customer/{merchantId}/query_config', () => ok(savedSearches))

  forStaff<typeof getInvitationSchemes>('GET /customer/{merchantId}/invitation_scheme', ({ query }) =>
    ok(invitationSchemes.filter(({ isDefault }) => !query.isDefault || isDefault === query.isDefault)),
  )
}
