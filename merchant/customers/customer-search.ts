import type { StaffCall } from '../api'
import { keywordFilter } from './keyword'
import { Refusal } from '../replies'
import { isNewlyAssigned, lastAssignedAt } from '../salon/assignment'
import type { Customer, CustomerProperty } from '../salon/records'
import type { Salon } from '../salon/salon'
import { lunarMonthAndDay } from '../salon/lunar'
import { midnight, monthAndDay } from '../salon/time'
import { isAssignedTo, listOf } from '../scope'
import { byColumn, type Columns } from '../sorting'

type Caller = Pick<StaffCall, 'salon' | 'me' | 'role' | 'customers'>
type Fields = Record<string, unknown>
type Test = (customer: Customer) => boolean

export const classesOf = ({ stage, classifyCode, classifySubCode, classifyThdCode }: Customer) => [
  stage,
  classifyCode,
  classifySubCode,
  classifyThdCode,
]

/**
 * Returns a filter for customers who have at least one of the `wanted` codes of each type, for example one of two skin types and one of
 * three age groups. If `wanted` is empty, all customers match. `model` is the configuration with the type of each code.
 */
function oneOfEachKindFilter(wanted: string[], model: unknown, codesOf: (customer: Customer) => unknown[]): Test {
  const kinds = new Map((model as { code: string; typeCode: string }[]).map(({ code, typeCode }) => [code, typeCode]))
  return customer => {
    const codes = codesOf(customer)
    const found = wanted.filter(code => codes.includes(code)).map(code => kinds.get(code))
    return wanted.every(code => found.includes(kinds.get(code)))
  }
}

function courseOwnerFilter({ propertys }: Salon, test: (course: CustomerProperty) => boolean): Test {
  const holders = new Set(propertys.where(course => course.times > 0 && test(course)).map(each => each.customerId))
  return customer => holders.has(customer.id)
}

/**
 * Returns a function that counts the days until a customer's next birthday. It returns -1 if there are more than `max` days, or if the
 * birthday is unknown. If the month is too short for the birthday, its last day is used.
 */
function birthdayCounter(max: number) {
  const days = Array.from({ length: max + 2 }, (_, index) => midnight(Date.now(), index))
  const dates = { S: days.map(monthAndDay), L: days.map(lunarMonthAndDay) }
  return ({ birthDay, birthType = 'S' }: Customer) => {
    if (!birthDay) return -1
    const isUntilBirthday = (date: string) => date.slice(0, 2) === birthDay.slice(0, 2) && date <= birthDay
    return dates[birthType].findIndex((date, index, all) => index <= max && isUntilBirthday(date) && !isUntilBirthday(all[index + 1]!))
  }
}

/** Filters of a customer search by the name of the field in the request. Shops and employees are filtered by `scopeFilter`. */
const filters: Record<string, (wanted: string[], caller: Caller) => Test> = {
  queryParam: wanted => keywordFilter(wanted.join()),
  customerIds:
    wanted =>
    ({ id }) =>
      wanted.includes(String(id)),
  excludeCustomerIds:
    wanted =>
    ({ id }) =>
      !wanted.includes(String(id)),
  stageCodes:
    wanted =>
    ({ stage }) =>
      wanted.includes(stage),
  classifyCodes: (wanted, { salon }) => oneOfEachKindFilter(wanted, salon.metadata.models.classify, classesOf),
  tags: (wanted, { salon }) => oneOfEachKindFilter(wanted, salon.metadata.models.tag, ({ tags }) => tags.map(({ code }) => code)),
  accessChannels:
    wanted =>
    ({ sourceCode }) =>
      wanted.includes(sourceCode),
  isInvitor:
    ([flag]) =>
    ({ isInvitor }) =>
      isInvitor === flag,
  isBindingWecom([flag], { salon }) {
    const known = new Set(salon.contacts.toJSON().map(({ qyrCustomerId }) => qyrCustomerId))
    return ({ id }) => known.has(id) === (flag === 'Y')
  },
  isNewDistribution:
    (_, { me, role }) =>
    customer =>
      isNewlyAssigned(customer, me, role),
  unabsorbedAdviser: () => customer => !isAssignedTo(customer, 'FIRST'),
  unabsorbedUser: () => customer => !isAssignedTo(customer, 'SECOND'),
  absentDays([days]) {
    const since = midnight(Date.now(), -Number(days))
    return ({ lastServiceTime, createTs }) => (lastServiceTime ?? createTs) < since
  },
  birthdayWithin([days]) {
    const countDays = birthdayCounter(Number(days))
    return customer => countDays(customer) >= 0
  },
  cardTypeIds(wanted, { salon }) {
    const cards = salon.cards.where(({ status, cardTypeId }) => status === 'NORMAL' && wanted.includes(String(cardTypeId)))
    const holders = new Set(cards.map(({ customerId }) => customerId))
    return ({ id }) => holders.has(id)
  },
  packageIds: (wanted, { salon }) => courseOwnerFilter(salon, ({ packageId }) => wanted.includes(String(packageId))),
  propertyNos: (wanted, { salon }) => courseOwnerFilter(salon, ({ property }) => property.some(({ no }) => wanted.includes(no))),
  propertyTypes(wanted, { salon }) {
    const services = salon.metadata.models.service as { no: string; typeNo: string }[]
    const nos = services.filter(({ typeNo }) => wanted.includes(typeNo)).map(({ no }) => no)
    return courseOwnerFilter(salon, ({ property }) => property.some(({ no }) => nos.includes(no)))
  },
}

/**
 * Fields of a search request that `filters` doesn't contain: they select the shops and employees, sort the result, or have no effect.
 */
const otherFields = [
  'shopIds',
  'departments',
  'adviserNos',
  'beauticianNos',
  'invalidCustomer',
  'internationalCustomer',
  'pageNum',
  'pageSize',
  'orderCloums',
  'orderSorts',
  'orderShopId',
  'optType',
  'dataRole',
  'module',
  'isDataAccess',
  'regionQuery',
  'isWeCom',
  'startTime',
  'endTime',
]

/**
 * Returns the customers that match a search and that the user may see. Ignores empty filters, but refuses unknown ones. If a search with
 * customer ids finds no valid customer, searches the invalid customers instead.
 */
export function findCustomers(caller: Caller, search: Fields): Customer[] {
  const given = Object.entries(search).filter(([name, value]) => !otherFields.includes(name) && listOf(value).length)
  const tests = given.map(([name, value]) => {
    if (!Object.hasOwn(filters, name)) throw new Refusal('INVALID_PARAMS', `不支持的查询条件：${name}`)
    return filters[name]!(listOf(value), caller)
  })
  const found = caller.customers(search).filter(customer => tests.every(test => test(customer)))
  const canBeInvalid = !found.length && listOf(search.customerIds).length > 0 && search.invalidCustomer !== 'Y'
  return canBeInvalid ? findCustomers(caller, { ...search, invalidCustomer: 'Y' }) : found
}

/**
 * Sorts the list in place and returns it: customers of the shop `orderShopId` first, then by the requested column, then by the latest
 * registration. The result of a search for birthdays begins with the next birthday, unless another order is requested.
 */
export function sortCustomers(customers: Customer[], { me, role }: Caller, search: Fields) {
  const columns: Columns<Customer> = {
    LAST_SERVICE_TIME: ({ lastServiceTime }) => lastServiceTime,
    CONSUME_TOTAL: ({ consumeTotal }) => consumeTotal,
    LAST_DISTRIBUTION_TIME: customer => lastAssignedAt(customer, me, role),
    IS_INVITOR: ({ isInvitor }) => isInvitor,
    name: ({ name }) => name,
    BIRTHDAY: birthdayCounter(Number(search.birthdayWithin ?? 0)),
  }
  const compare = byColumn(columns, search.birthdayWithin && !search.orderCloums ? { orderCloums: 'BIRTHDAY' } : search)
  const isOfShop = ({ shopId }: Customer) => Number(shopId === Number(search.orderShopId))
  return customers.sort((a, b) => isOfShop(b) - isOfShop(a) || compare(a, b) || b.id - a.id)
}
