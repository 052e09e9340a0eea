import type { Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { listOf } from '../scope'

export const longestRemark = 100

const listFields = <Name extends keyof Customer>(...fields: [name: Name, form?: RegExp, message?: string][]) => fields

/**
 * Fields that describe a customer, with their format and the message for a wrong value. The app limits their lengths in
 * `web/salon/customer-fields/limits.ts`.
 */
const ownFields = listFields(
  ['name', /\S/, '请输入姓名！'],
  ['mobile', /^\d{7,11}$/, '非法手机号码！'],
  ['no', /^[a-z\d]{0,12}$/i, '请输入12位以内的数字或字母'],
  ['gender', /^[FM]$/],
  ['birthYear', /^\d{4}$/],
  ['birthDay', /^(0[1-9]|1[0-2])-(0[1-9]|[12]\d|3[01])$/],
  ['birthType', /^[SL]$/],
  ['avatar'],
  ['sourceCode'],
  ['departmentNo'],
  ['remark'],
  ['serviceCycle', /^\d{1,8}$/],
)
type OwnFields = Partial<Pick<Customer, (typeof ownFields)[number][0]>>

export function parseOwnFields(body: OwnFields): Partial<Customer> {
  const given = ownFields.filter(([name]) => body[name] !== undefined)
  for (const [name, form, message = '参数校验失败'] of given) {
    if (form && !form.test(String(body[name]))) throw new Refusal('INVALID_PARAMS', message)
  }
  return Object.fromEntries(given.map(([name]) => [name, body[name]]))
}

/** Returns the shop's id, or `undefined` for head office (also sent as 0 or -1). If several ids were sent, returns the first one. */
export function readShopId(shopId: unknown): Id | undefined {
  const id = Number(listOf(shopId)[0])
  return id > 0 ? id : undefined
}

/**
 * Finds a valid customer with this mobile number, except `self`, and returns the customer with an error code and a message. Searches the
 * shop first, then other shops and head office.
 */
export function findMobileOwner({ customers }: Salon, mobile: unknown, shopId: Id | undefined, self?: Customer) {
  const owners = customers.where(each => each.mobile === String(mobile) && each.isInvalid === 'N' && each !== self)
  const conflict = (code: string, message: string, customer?: Customer) => customer && { code, message, customer }
  return (
    conflict(
      'ADD_CUSTOMER_MOBILE_EXISTS',
      '该手机号码已经被使用',
      owners.find(each => each.shopId === shopId),
    )
    ?? conflict(
      'ADD_SHOP_CUSTOMER',
      '该手机号已经被其他门店使用',
      owners.find(each => each.shopId),
    )
    ?? conflict('ADD_MERCHANT_CUSTOMER', '该手机号为总部会员', owners[0])
  )
}

/**
 * Refuses the request if another customer of the same shop has this mobile number. If a customer of another shop or of head office has
 * it, returns this customer with an error code and a message, otherwise `undefined`.
 */
export function refuseUsedMobile(salon: Salon, mobile: unknown, shopId: Id | undefined, self?: Customer) {
  const owner = findMobileOwner(salon, mobile, shopId, self)
  if (owner?.code === 'ADD_CUSTOMER_MOBILE_EXISTS') throw new Refusal(owner.code, owner.message)
  return owner
}
