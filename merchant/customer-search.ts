/*
 * Turns the fields of a search into tests on customers, and sorts what was found. Each field that
 * is filled in picks a function from one table, which prepares its lookups once and returns a
 * test; a customer is found if she passes all of them. The customers to start from come from the
 * asker's own `customers` function, which gets the whole search. Sorting is a separate step that
 * reorders the given array in place.
 */
import type { StaffCall } from './api'
import { keywordFilter } from './keyword'
import { Refusal } from './replies'
import { isNewlyAssigned, lastAssignedAt } from './salon/assignment'
import type { Customer, CustomerProperty } from './salon/records'
import type { Salon } from './salon/salon'
import { midnight } from './salon/time'
import { isWith, listOf } from './scope'
import { byColumn, type Columns } from './sorting'

type Asker = Pick<StaffCall, 'salon' | 'me' | 'role' | 'customers'>
type Fields = Record<string, unknown>
type Test = (customer: Customer) => boolean

/** A customer's stage and her classes. */
export const classesOf = ({ stage, classifyCode, classifySubCode, classifyThdCode }: Customer) =>
  [stage, classifyCode, classifySubCode, classifyThdCode]

/** Of codes of one kind any will do, of several kinds she has one of each. */
function ofEachKind(wanted: string[], model: unknown, codesOf: (customer: Customer) => unknown[]): Test {
  const kinds = new Map((model as { code: string; typeCode: string }[]).map(({ code, typeCode }) => [code, typeCode]))
  return customer => {
    const codes = codesOf(customer)
    const found = wanted.filter(code => codes.includes(code)).map(code => kinds.get(code))
    // With A1 and A2 of kind A and B1 of kind B wanted, a customer with A1 and B1 passes, since
    // A2's kind is already found; one with only A1 fails for want of kind B. Codes that the model
    // lacks all have the kind undefined and so count as one kind.
    return wanted.every(code => found.includes(kinds.get(code)))
  }
}

/**
 * Goes through the courses once and keeps the holders in a set, so testing a customer is a mere
 * lookup. Courses with no times left don't count.
 */
function whoHolds({ propertys }: Salon, test: (course: CustomerProperty) => boolean): Test {
  const holders = new Set(propertys.where(course => course.times > 0 && test(course)).map(each => each.customerId))
  return customer => holders.has(customer.id)
}

/** What a search can ask for besides whose customers they are. */
const filters: Record<string, (wanted: string[], asker: Asker) => Test> = {
  queryParam: wanted => keywordFilter(wanted.join()),
  // Ids are numbers in the records and texts in a search, hence the conversion.
  customerIds: wanted => ({ id }) => wanted.includes(String(id)),
  excludeCustomerIds: wanted => ({ id }) => !wanted.includes(String(id)),
  stageCodes: wanted => ({ stage }) => wanted.includes(stage),
  classifyCodes: (wanted, { salon }) => ofEachKind(wanted, salon.metadata.models.classify, classesOf),
  tags: (wanted, { salon }) => ofEachKind(wanted, salon.metadata.models.tag, ({ tags }) => tags.map(({ code }) => code)),
  accessChannels: wanted => ({ sourceCode }) => wanted.includes(sourceCode),
  isInvitor: ([flag]) => ({ isInvitor }) => isInvitor === flag,
  isBindingWecom([flag], { salon }) {
    const known = new Set(salon.contacts.toJSON().map(({ qyrCustomerId }) => qyrCustomerId))
    // Y finds customers with a contact; whatever else the flag says finds those without.
    return ({ id }) => known.has(id) === (flag === 'Y')
  },
  isNewDistribution: (_, { me, role }) => customer => isNewlyAssigned(customer, me, role),
  unabsorbedAdviser: () => customer => !isWith(customer, 'FIRST'),
  unabsorbedUser: () => customer => !isWith(customer, 'SECOND'),
  /** Hasn't come for so many days. */
  absentDays([days]) {
    // Counts from midnight: with 30 days, a visit at any time on the day 30 days ago is still
    // recent enough. A customer who has never come is judged by the day her file was created.
    const since = midnight(Date.now(), -Number(days))
    return ({ lastServiceTime, createTs }) => (lastServiceTime ?? createTs) < since
  },
  cardTypeIds(wanted, { salon }) {
    const cards = salon.cards.where(({ status, cardTypeId }) => status === 'NORMAL' && wanted.includes(String(cardTypeId)))
    const holders = new Set(cards.map(({ customerId }) => customerId))
    return ({ id }) => holders.has(id)
  },
  packageIds: (wanted, { salon }) => whoHolds(salon, ({ packageId }) => wanted.includes(String(packageId))),
  propertyNos: (wanted, { salon }) => whoHolds(salon, ({ property }) => property.some(({ no }) => wanted.includes(no))),
  propertyTypes(wanted, { salon }) {
    // A course names its services by number and not by type, so the wanted types are first
    // translated into the numbers of their services.
    const services = salon.metadata.models.service as { no: string; typeNo: string }[]
    const nos = services.filter(({ typeNo }) => wanted.includes(typeNo)).map(({ no }) => no)
    return whoHolds(salon, ({ property }) => property.some(({ no }) => nos.includes(no)))
  },
}

/** Fields of a search that leave nobody out by themselves. */
const others = [
  'shopIds', 'departments', 'adviserNos', 'beauticianNos', 'invalidCustomer', 'internationalCustomer', 'pageNum', 'pageSize',
  'orderCloums', 'orderSorts', 'orderShopId', 'optType', 'dataRole', 'module', 'isDataAccess', 'regionQuery',
  'isWeCom', 'startTime', 'endTime',
]

/** The customers that a search finds. One with a filter that isn't known here is refused: it would find everybody. */
export function findCustomers(asker: Asker, search: Fields): Customer[] {
  // A field with an empty value is dropped here, so it neither restricts the search nor gets
  // refused.
  const asked = Object.entries(search).filter(([name, value]) => !others.includes(name) && listOf(value).length)
  const tests = asked.map(([name, value]) => {
    // `hasOwn` also refuses names that every object inherits, such as `constructor`, which a plain
    // lookup in the table would find.
    if (!Object.hasOwn(filters, name)) throw new Refusal('INVALID_PARAMS', `不支持的查询条件：${name}`)
    return filters[name](listOf(value), asker)
  })
  return asker.customers(search).filter(customer => tests.every(test => test(customer)))
}

/** In the order asked for, the newest file first among equals; customers of a shop can go before all others. */
export function sortCustomers(customers: Customer[], { me, role }: Asker, search: Fields) {
  const columns: Columns<Customer> = {
    LAST_SERVICE_TIME: ({ lastServiceTime }) => lastServiceTime,
    CONSUME_TOTAL: ({ consumeTotal }) => consumeTotal,
    LAST_DISTRIBUTION_TIME: customer => lastAssignedAt(customer, me, role),
    IS_INVITOR: ({ isInvitor }) => isInvitor,
    name: ({ name }) => name,
  }
  const inOrder = byColumn(columns, search)
  // Without `orderShopId` the comparison is with NaN, which equals nothing, so nobody goes first.
  const isOfShop = ({ shopId }: Customer) => Number(shopId === Number(search.orderShopId))
  // Each comparison counts only if the one before it gives 0; ids are unique, so the order is
  // always definite.
  return customers.sort((a, b) => isOfShop(b) - isOfShop(a) || inOrder(a, b) || b.id - a.id)
}
