import type { ContactCounts, WeComContactQuery } from '@/core/records/wecom'
import type { Id } from '@/core/wire'
import type { StaffCall } from '../api'
import { classesOf } from '../customers/customer-search'
import { Refusal } from '../replies'
import type { Contact, Customer } from '../salon/records'
import { listOf } from '../scope'
import { opensCustomer, seesShop } from '../sign-in/roles'
import type { Wecom } from '../sign-in/wecom-users'
import { weComTag } from './tags'

type Fields = Record<string, string | undefined>

/**
 * Returns the ids of the employees whose contacts are requested; a WeCom user can have several ids. Without `weComUserId`, these are all
 * employees of the requested shop for managers, and otherwise only the user.
 */
function findRequestedStaff({ salon, me, role, query }: StaffCall<WeComContactQuery>, wecom: Wecom): Id[] {
  const isManager = role === 'MERCHANT' || role === 'SHOP'
  const shopId = Number(query.shopId)
  if (shopId > 0 && !query.weComUserId && isManager) {
    if (!seesShop(me, shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有查看权限')
    return salon.staff.where(each => each.shopId === shopId).map(({ id }) => id)
  }
  const requested = wecom.staffIdsOf(query.weComUserId, salon)
  if (!query.weComUserId || requested.includes(me.id)) return [me.id]
  const isManagedByUser = (id: Id) => isManager && seesShop(me, salon.staff.get(id)?.shopId)
  if (!requested.every(isManagedByUser)) throw new Refusal('AUTHORITY_FAIL', '您没有查看权限')
  return requested
}

/**
 * Filters of a contact search by the name of the field in the request. `customer` is the linked customer, if the user may see this
 * customer.
 */
const filters: Record<string, (contact: Contact, wanted: string, customer?: Customer) => unknown> = {
  weComCustomerId: ({ weComCustomerId }, wanted) => weComCustomerId === wanted,
  keyword: ({ weComCustomerName }, wanted, customer) =>
    [weComCustomerName, customer?.name, customer?.mobile].some(text => text?.toLowerCase().includes(wanted.trim().toLowerCase())),
  isBind: ({ qyrCustomerId }, wanted) => !!qyrCustomerId === (wanted === 'Y'),
  deletedStatus: ({ hasDeletedEmployee }, wanted) => !!hasDeletedEmployee === (wanted === 'Y'),
  stage: (_, wanted, customer) => customer && listOf(wanted).includes(customer.stage),
  classifyCodes: (_, wanted, customer) => customer && listOf(wanted).some(code => classesOf(customer).includes(code)),
  qyrTags: (_, wanted, customer) => listOf(wanted).some(code => customer?.tags.some(tag => tag.code === code)),
  weComTags({ weComTagList }, wanted) {
    const names = weComTag.filter(({ weTagId }) => listOf(wanted).includes(weTagId)).map(({ weTagName }) => weTagName)
    return weComTagList?.some(({ weTagName }) => names.includes(weTagName))
  },
}

const columns: Record<string, (contact: Contact, customer?: Customer) => number | undefined> = {
  LAST_SERVICE_TIME: (_, customer) => customer?.lastServiceTime,
  CONSUME_TOTAL: (_, customer) => customer?.consumeTotal,
  CREATE_TS: ({ createTs }) => createTs,
}

/**
 * Returns the contacts that match the query. Without `weComUserId`, searches the user's own contacts or, if head office or a shop owner
 * requests a shop, those of all its employees. Contacts without a value in the column `orderColumn` come last.
 */
export function findContacts(call: StaffCall<WeComContactQuery>, wecom: Wecom): Contact[] {
  const { salon } = call
  const staff = new Set(findRequestedStaff(call, wecom))
  const query = call.query as Fields
  const wanted = Object.entries(query).filter((entry): entry is [string, string] => Object.hasOwn(filters, entry[0]) && !!entry[1])
  /**
   * Returns the linked customer, but only if the user may see this customer. Otherwise, searches would reveal the mobile number and other
   * data.
   */
  const customerOf = ({ qyrCustomerId }: Contact) => {
    const customer = salon.customers.get(qyrCustomerId!)
    return customer && opensCustomer(call.me, call.role, customer) ? customer : undefined
  }
  const found = salon.contacts.where(
    contact => staff.has(contact.qyrUserId) && wanted.every(([name, value]) => filters[name]!(contact, value, customerOf(contact))),
  )

  const column = query.orderColumn ?? ''
  if (!Object.hasOwn(columns, column)) return found
  const direction = query.orderSorts === 'DESC' ? -1 : 1
  const valueOf = (contact: Contact) => columns[column]!(contact, customerOf(contact)) ?? direction * Infinity
  return found.sort((a, b) => direction * (valueOf(a) - valueOf(b)) || a.id - b.id)
}

export function countContacts(contacts: Contact[]): ContactCounts {
  const bindNum = contacts.filter(({ qyrCustomerId }) => qyrCustomerId).length
  const deletedNum = contacts.filter(({ hasDeletedEmployee }) => hasDeletedEmployee).length
  return { total: contacts.length, bindNum, unBindNum: contacts.length - bindNum, deletedNum }
}
