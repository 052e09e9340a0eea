import { isValidPhone } from '@/core/format/phone-number'
import { isAdviser, isBeautician } from '@/core/metadata/roles'
import type { Customer } from '@/core/records/customer'
import type { CustomerCreation } from '@/core/records/customer-lists'
import type { AssignedStaff, SignedInUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import { isAlphanumeric } from '@/kit/validate'
import { longestArchiveNo, longestRemark } from '@/salon/customer-fields/limits'

export interface NewCustomer {
  name: string
  mobile: string
  /** Archive number (档案号), chosen by the salon. */
  no: string
  gender: 'F' | 'M'
  departmentNo: string
  sourceCode: string
  users: AssignedStaff[]
  birthYear?: number
  birthDay?: string
  birthType?: 'S' | 'L'
  inviter?: Customer
  remark: string
}

/** Code of the customer source "recommended by another customer". */
export const byInvitation = 'INVITE'

export const isUsableMobile = (mobile: string) => mobile.length >= 7 && isValidPhone(mobile, { code: 'isLimitMobile' })

/**
 * Returns the initial content of the registration form. `useRegistration` then adds the user's department, and the user as the customer's
 * employee.
 */
export const createCustomerDraft = (name: string, mobile: string): NewCustomer => ({
  name,
  mobile,
  no: '',
  gender: 'F',
  departmentNo: '',
  sourceCode: '',
  users: [],
  remark: '',
})

/**
 * Returns the message about the first mistake in the form, or an empty text. The server also checks the name, the mobile number and the
 * archive number (`merchant/customers/customer-fields.ts`), but not the other fields.
 */
export function findMistake(typed: NewCustomer, hasDepartments: boolean): string {
  const { name, mobile, sourceCode, departmentNo, no, remark } = typed
  if (!name.trim()) return '请输入姓名！'
  if (!mobile) return '请输入手机号！'
  if (mobile.includes('*')) return '请将手机号补充完整'
  if (!isUsableMobile(mobile)) return '非法手机号码！'
  if (!sourceCode) return '请选择顾客来源'
  if (hasDepartments && !departmentNo) return '请选择顾客部门！'
  if (no.length > longestArchiveNo || !isAlphanumeric(no)) return `请输入${longestArchiveNo}位以内的数字或字母`
  return remark.length > longestRemark ? `请输入1-${longestRemark}个字符备注内容` : ''
}

/** Returns the request that registers a customer. Without `shopId`, the customer belongs to head office. */
export function toCreationRequest(typed: NewCustomer, shopId: Id | undefined, me: SignedInUser): CustomerCreation {
  const { inviter, remark, users, birthYear, birthDay, birthType = 'S', ...rest } = typed
  return {
    ...rest,
    name: typed.name.trim(),
    shopId: shopId ?? null,
    ...(inviter && typed.sourceCode === byInvitation && { inviteCustomerId: inviter.id }),
    ...(remark && { remark: [remark] }),
    ...(birthYear && { birthYear }),
    ...(birthDay && { birthDay, birthType }),
    ...(isAdviser(me.managerRole) && { distributionUserNo: me.no }),
    ...(isBeautician(me.managerRole) && { distributionSubUserNo: me.no }),
    ...(users.length && { users }),
  }
}
