import type { checkCustomerMobile, checkInvalidCustomer, createCustomer } from '@/core/calls/customers'
import { customerCreation } from '@/core/records/customer-lists'
import type { Routes } from '../api'
import { findMobileOwner, parseOwnFields, readShopId, refuseUsedMobile } from './customer-fields'
import { allowRestoring } from './invalid-customers'
import { ok, Refusal } from '../replies'
import { staffFields, createAssignments } from '../salon/assignment'
import type { Customer } from '../salon/records'
import { seesShop } from '../sign-in/roles'
import { toCustomerRow } from './customer-routes'

export const registrationRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof checkCustomerMobile>('GET /customer/{merchantId}/customer_mobile_check', ({ salon, query }) => {
    const owner = findMobileOwner(salon, query.mobile, readShopId(query.shopId))
    if (owner) throw new Refusal(owner.code, owner.message)
    return ok()
  })

  forStaff<typeof checkInvalidCustomer>('GET /customer/{merchantId}/invalid_check', ({ salon, me, query }) => {
    const shopId = readShopId(query.shopId)
    const customers = salon.customers.where(
      each => each.isInvalid === 'Y' && each.mobile === query.mobile && each.shopId === shopId && seesShop(me, shopId),
    )
    const customer = customers.at(-1)
    if (customer) allowRestoring(me, customer)
    return ok(customer ?? null)
  })

  forStaff<typeof createCustomer>('POST /customer/{merchantId}/customer', customerCreation, call => {
    const { salon, me, role, body } = call
    const shopId = readShopId(body.shopId)
    if (!seesShop(me, shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有该门店的权限')
    const { no, ...fields } = parseOwnFields({ ...body, name: body.name ?? '', mobile: body.mobile ?? '' })
    const owner = refuseUsedMobile(salon, fields.mobile, shopId)

    const named = body.users ?? []
    const isAssignedToUser = (role === 'FIRST' || role === 'SECOND') && !named.some(({ positionNo }) => positionNo === role)
    const staff = staffFields(createAssignments(salon, shopId, isAssignedToUser ? [...named, { positionNo: role, no: me.no }] : named))
    const inviter = body.inviteCustomerId ? call.customerOfAnyShop(body.inviteCustomerId) : undefined
    if (inviter) inviter.isInvitor = 'Y'

    const file = { ...fields, ...staff, shopId, ...(inviter && { inviteCustomerId: inviter.id }) }
    if (owner?.code === 'ADD_MERCHANT_CUSTOMER') {
      // The customer of head office moves to the shop with all records. Both remarks are kept.
      const remark = [owner.customer.remark, fields.remark].flat().filter(each => each != null)
      Object.assign(owner.customer, file, { remark, lastUpdateTs: Date.now() }, no && { no })
      call.announceChange('CUSTOMER', shopId)
      return ok(toCustomerRow(owner.customer, call))
    }
    const customer = salon.customers.add({
      gender: 'F',
      departmentNo: '',
      sourceCode: '',
      remark: [],
      tags: [],
      serviceCycle: 30,
      consumeTotal: 0,
      stage: 'POTENTIAL',
      isInvitor: 'N',
      isInvalid: 'N',
      createTs: Date.now(),
      no: no || String(salon.id * 10_000 + salon.customers.size + 1),
      ...file,
    } as Omit<Customer, 'id'>)
    call.announceChange('CUSTOMER', shopId)
    return ok(toCustomerRow(customer, call))
  })
}
