import type { Id } from '@/core/wire'
import { Refusal } from './replies'
import type { Customer } from './salon/records'
import type { Salon } from './salon/salon'
import { listOf } from './scope'

type OwnFields = Partial<Pick<Customer,
  | 'name' | 'mobile' | 'no' | 'gender' | 'birthYear' | 'birthDay' | 'birthType' | 'avatar' | 'sourceCode' | 'departmentNo'
  | 'remark' | 'serviceCycle'>>

/** What a file says of the customer herself, and how that has to look where it matters. */
const ownFields: [name: keyof OwnFields, form?: RegExp, message?: string][] = [
  ['name', /\S/, '请输入姓名！'],
  ['mobile', /^\d{7,11}$/, '非法手机号码！'],
  ['no', /^[a-z\d]{0,12}$/i, '请输入12位以内的数字或字母'],
  ['gender', /^[FM]$/], ['birthYear', /^\d{4}$/], ['birthDay', /^\d\d-\d\d$/], ['birthType', /^[SL]$/],
  ['avatar'], ['sourceCode'], ['departmentNo'], ['remark'], ['serviceCycle'],
]

export function readOwnFields(body: OwnFields): Partial<Customer> {
  const given = ownFields.filter(([name]) => body[name] !== undefined)
  for (const [name, form, message = '参数校验失败'] of given) {
    if (form && !form.test(String(body[name]))) throw new Refusal('INVALID_PARAMS', message)
  }
  return Object.fromEntries(given.map(([name]) => [name, body[name]]))
}

/** None for head office, which a client may also call 0 or -1. */
export function shopOf(shopId: unknown): Id | undefined {
  const [id] = listOf(shopId).map(Number)
  return id > 0 ? id : undefined
}

/**
 * Who has a mobile, and why it can't simply be given to a customer of this shop. Those given up as invalid don't keep
 * theirs from anybody.
 */
export function findHolder({ customers }: Salon, mobile: unknown, shopId: Id | undefined, self?: Customer) {
  const holders = customers.where(each => each.mobile === String(mobile) && each.isInvalid === 'N' && each !== self)
  const found = (code: string, message: string, customer?: Customer) => customer && { code, message, customer }
  return found('ADD_CUSTOMER_MOBILE_EXISTS', '该手机号码已经被使用', holders.find(each => each.shopId === shopId))
    ?? found('ADD_SHOP_CUSTOMER', '该手机号已经被其他门店使用', holders.find(each => each.shopId))
    ?? found('ADD_MERCHANT_CUSTOMER', '该手机号为总部会员', holders[0])
}

/** In one shop a mobile belongs to one customer. */
export function refuseTaken(salon: Salon, mobile: unknown, shopId: Id | undefined, self?: Customer) {
  const holder = findHolder(salon, mobile, shopId, self)
  if (holder?.code === 'ADD_CUSTOMER_MOBILE_EXISTS') throw new Refusal(holder.code, holder.message)
  return holder
}
