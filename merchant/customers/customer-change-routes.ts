import type { createCustomerTask, updateCustomer, updateCustomerClassify } from '@/core/calls/customers'
import { classifyChange, customerChange, gradeChange, type CustomerChange } from '@/core/records/customer-lists'
import type { Permission } from '@/core/records/permissions'
import type { EpochMs, Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import { parseOwnFields, readShopId, refuseUsedMobile } from './customer-fields'
import { moveBirthdayToDos } from '../follow-ups/current-facts'
import { customerGiftsOf } from '../invitations/gifts'
import { ok, Refusal } from '../replies'
import { createAssignments, replacedStaffFields } from '../salon/assignment'
import { mayRestore, setInvalid } from './invalid-customers'
import { setTags } from './phases'
import type { Customer, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { hour } from '../salon/time'
import { refuseUnless, seesShop } from '../sign-in/roles'

/**
 * Removes the tags that all of these customers have in common, and adds `tags` to each customer. Tags that only some of the customers
 * have stay.
 */
function replaceTags(customers: Customer[], tags: Customer['tags']) {
  const includesTag = (list: Customer['tags'], code: string) => list.some(tag => tag.code === code)
  const shared = customers[0]!.tags.filter(({ code }) => customers.every(customer => includesTag(customer.tags, code)))
  for (const customer of customers) {
    const kept = customer.tags.filter(({ code }) => !includesTag(shared, code) && !includesTag(tags, code))
    setTags(customer, [...kept, ...tags])
  }
}

/**
 * Makes invalid customers valid again. If the user is an adviser or beautician, also assigns the customers to the user, who replaces their
 * former employee in this position. Refuses the request if the user may not restore one of the customers, if two valid customers of a shop
 * would then have the same mobile number, or if a colleague has just restored a customer who would have been assigned to the user.
 */
function restoreCustomers({ salon, me, role, body, customer }: StaffCall<CustomerChange>) {
  const requested = body.customerIds!.map(id => {
    const invalid = salon.customers.get(Number(id))
    if (mayRestore(me, invalid)) return invalid!
    refuseUnless(me, 'setCustomersInvalid')
    return customer(id)
  })
  const customers = requested.filter(({ isInvalid }) => isInvalid === 'Y')
  const isAssignedToUser = role === 'FIRST' || role === 'SECOND'
  const taken = isAssignedToUser && requested.find(each => each.isInvalid === 'N' && !each.users.some(({ no }) => no === me.no))
  if (taken) {
    const staff = salon.staff.where(each => each.shopId === taken.shopId && taken.users.some(({ no }) => no === each.no))
    const names = staff.map(({ name }) => name).join('、')
    throw new Refusal('CUSTOMER_IS_VALID', names ? `该顾客已由同事恢复，现由${names}负责` : '该顾客已由同事恢复')
  }
  for (const { mobile, shopId } of customers) {
    if (!seesShop(me, shopId)) throw new Refusal('AUTHORITY_FAIL', '没有找到该顾客，或您没有查看权限')
    refuseUsedMobile(salon, mobile, shopId)
    // `refuseUsedMobile` ignores invalid customers, so it doesn't notice if two of the customers to restore have the same number.
    const owners = customers.filter(each => each.mobile === mobile && each.shopId === shopId)
    if (new Set(owners).size > 1) throw new Refusal('ADD_CUSTOMER_MOBILE_EXISTS', '该手机号码已经被使用')
  }
  for (const each of customers) {
    setInvalid(salon, each, 'N', Date.now())
    if (!isAssignedToUser) continue
    Object.assign(each, replacedStaffFields(each, createAssignments(salon, me.shopId, [{ positionNo: role, no: me.no }])))
  }
}

/** Permissions for changing single fields of a customer. Remarks need none. All fields that aren't listed need `editCustomers`. */
const fieldPermissions: Record<string, Permission | undefined> = {
  remark: undefined,
  mobile: 'seeMobileNumbers',
  departmentNo: 'setCustomersDepartment',
}

/**
 * Refuses the request if the user may not edit one of the `fields`. Everyone may correct customers who were registered within the last
 * hour.
 */
function refuseEdits({ me, body }: Pick<StaffCall<CustomerChange>, 'me' | 'body'>, { createTs }: Customer, fields: Partial<Customer>) {
  if (createTs > Date.now() - hour) return
  for (const field of Object.keys(fields)) {
    const permission = field in fieldPermissions ? fieldPermissions[field] : 'editCustomers'
    if (permission) refuseUnless(me, permission)
  }
  if (body.isUpdateParent === 'Y') refuseUnless(me, 'setCustomersInviter')
}

/**
 * Changes or, if `inviter` is `undefined`, removes the customer's inviter. The former inviter stays marked as an inviter only as the
 * inviter of others, or after receiving gifts to pass on.
 */
function changeInviter(salon: Salon, customer: Customer, inviter: Customer | undefined) {
  const former = salon.customers.get(customer.inviteCustomerId!)
  customer.inviteCustomerId = inviter?.id
  const hasFriends = salon.customers.where(({ inviteCustomerId }) => inviteCustomerId === former?.id).length > 0
  const hasGifts = customerGiftsOf(salon).where(({ customerId }) => customerId === former?.id).length > 0
  if (former && !hasFriends && !hasGifts) former.isInvitor = 'N'
  if (inviter) inviter.isInvitor = 'Y'
}

/**
 * Milliseconds after an assignment in which another one by the same employee is refused. This simulates a server that assigns customers in
 * the background.
 */
const assignmentTime = 300
const lastAssignments = new WeakMap<Staff, EpochMs>()

function startAssignment(me: Staff) {
  if (Date.now() < (lastAssignments.get(me) ?? 0) + assignmentTime) {
    throw new Refusal('DISTRIBUTION_TASK_INPROGRESS', '上一次分配还在处理中，请稍后再试')
  }
  lastAssignments.set(me, Date.now())
}

type ChangeCall = Pick<StaffCall, 'salon' | 'announceChange'> & { body: { customerIds?: (Id | string)[] } }

function recordChange({ salon, body: { customerIds = [] }, announceChange }: ChangeCall) {
  const customers = customerIds.flatMap(id => salon.customers.get(Number(id)) ?? [])
  for (const customer of customers) customer.lastUpdateTs = Date.now()
  announceChange(
    'CUSTOMER',
    customers.map(({ shopId }) => shopId),
  )
}

export const customerChangeRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof updateCustomer>('PATCH /customer/{merchantId}/customer', customerChange, call => {
    const { salon, body } = call
    const { customerIds = [], tags, isInvalid, users = [], isClearAdviser, isClearUser, isUpdateParent, parentId } = body
    if (!customerIds.length) throw new Refusal('INVALID_PARAMS', '请选择顾客')
    if (isInvalid === 'N') {
      restoreCustomers(call)
      recordChange(call)
      return ok(null, { message: '修改成功' })
    }

    // Everything is checked before the first change, so that either all customers are changed or none.
    const customers = customerIds.map(call.customer)
    const first = customers[0]!
    const own = parseOwnFields(body)
    if (customers.length > 1 && (Object.keys(own).length || isUpdateParent === 'Y')) {
      throw new Refusal('INVALID_PARAMS', '顾客资料不支持批量修改，请逐个修改')
    }
    refuseEdits(call, first, own)
    if (own.mobile) refuseUsedMobile(salon, own.mobile, first.shopId, first)
    if (tags) refuseUnless(call.me, 'setCustomerTags')
    if (isInvalid) refuseUnless(call.me, 'setCustomersInvalid')

    const inviter = isUpdateParent === 'Y' && parentId ? call.customerOfAnyShop(parentId) : undefined
    if (inviter === first) throw new Refusal('INVALID_PARAMS', '邀客上级不能是顾客本人')
    const cleared = (['FIRST', 'SECOND'] as const).filter(each => (each === 'FIRST' ? isClearAdviser : isClearUser) === 'Y')
    const shopId = readShopId(body.shopId) ?? first.shopId
    const staff = createAssignments(salon, shopId, users)
    if (staff.length || cleared.length) {
      refuseUnless(call.me, 'assignCustomersToStaff')
      if (customers.some(each => each.shopId !== shopId)) throw new Refusal('INVALID_PARAMS', '只能分配给顾客所在门店的员工')
      startAssignment(call.me)
    }

    Object.assign(first, own)
    if ((own.birthDay || own.birthType) && moveBirthdayToDos(salon, first)) {
      for (const type of ['ACTION', 'EVENT'] as const) call.announceChange(type, first.shopId)
    }
    if (tags) replaceTags(customers, tags)
    if (isUpdateParent === 'Y') changeInviter(salon, first, inviter)
    for (const customer of customers) {
      if (staff.length || cleared.length) Object.assign(customer, replacedStaffFields(customer, staff, cleared))
      if (isInvalid) setInvalid(salon, customer, isInvalid, Date.now())
    }
    recordChange(call)
    return ok(null, { message: '修改成功' })
  })

  forStaff<typeof updateCustomerClassify>('PATCH /customer/{merchantId}/customer_classify', classifyChange, call => {
    refuseUnless(call.me, 'setCustomerClasses')
    const { classifyType, classify } = call.salon.metadata.models as Record<
      'classifyType' | 'classify',
      { code: string; typeCode: string }[]
    >
    const { customerIds = [], classifys = [] } = call.body
    const fields = [undefined, 'classifyCode', 'classifySubCode', 'classifyThdCode'] as const
    const changes = classifys.map(({ classifyTypeCode, classifyCode, isClear }) => {
      const field = fields[classifyType.findIndex(({ code }) => code === classifyTypeCode)]
      const isKnown = classify.some(({ code, typeCode }) => code === classifyCode && typeCode === classifyTypeCode)
      if (!field || !isKnown) throw new Refusal('INVALID_PARAMS', '没有找到该会员分类')
      return { field, classifyCode, isClear }
    })
    for (const customer of customerIds.map(call.customer)) {
      for (const { field, classifyCode, isClear } of changes) {
        if (isClear !== 'Y') customer[field] = classifyCode
        else if (customer[field] === classifyCode) customer[field] = undefined
      }
    }
    recordChange(call)
    return ok(null, { message: '设置成功' })
  })

  forStaff<typeof createCustomerTask>('POST /customer/{merchantId}/customer_task', gradeChange, call => {
    refuseUnless(call.me, 'setCustomerGrades')
    const { customerIds = [], gradeNo } = call.body
    const grades = call.salon.metadata.models.customerGradeConfig as { no: string }[]
    if (!grades.some(({ no }) => no === gradeNo)) throw new Refusal('INVALID_PARAMS', '没有找到该会员等级')
    for (const customer of customerIds.map(call.customer)) customer.gradeNo = gradeNo
    recordChange(call)
    return ok(null, { message: '设置成功' })
  })
}
