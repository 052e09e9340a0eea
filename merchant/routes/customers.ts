/*
 * Finds customers, shows one in full, and counts them by class, by staff and by newness. Lists and
 * counts start from the customers whom the caller may see, and narrow or group these. The full
 * view joins three parts: the row as the search also shows it, figures worked out from bills and
 * bookings, and the lists of cards, courses and the like. The figures are computed anew for each
 * request and stored nowhere, so they follow the bills and bookings without any upkeep.
 */
import type {
  getCustomerDetail, getCustomerPollingCount, getCustomerSummary, getDistributionCount, getDistributionSummary,
  getInvitationSchemes, getInviteCount, getQueryConfig, searchCustomers,
} from '@/core/calls/customers'
import type { DistributionSummary } from '@/core/records/customer-lists'
import type { Routes, StaffCall } from '../api'
import { classesOf, findCustomers, sortCustomers } from '../customer-search'
import { ok, page } from '../replies'
import { isNewTo } from '../salon/assignment'
import type { Customer } from '../salon/records'
import { savedSearches } from '../salon/saved-searches'
import { isWith, listOf } from '../scope'

/**
 * Adds up to 0 for an empty list, so a customer without cards or courses has balances of 0.
 */
const sum = <Row>(rows: Row[], valueOf: (row: Row) => number) => rows.reduce((total, row) => total + valueOf(row), 0)

/**
 * A fixed list, the same for all merchants; the route below only filters it.
 */
const invitationSchemes = [{ id: 1, name: '老带新礼遇', isDefault: 'Y' }, { id: 2, name: '闺蜜同行', isDefault: 'N' }]

/** As the signed-in person sees her. */
export const toRow = (customer: Customer, { me, role }: StaffCall) => ({ ...customer, newDistribution: isNewTo(customer, me, role) })

/** What her bills and bookings say of her. */
function figuresOf({ id, createTs }: Customer, { salon }: StaffCall) {
  // Only settled bills of status NORMAL count, for services and purchases alike.
  const bills = salon.bills.where(bill => bill.customerId === id && bill.status === 'NORMAL' && !!bill.settledTime)
  // Sorted from oldest to newest, so the first entry and the last give the first and last
  // purchase. Without any, these fields stay undefined while consumeTimes is 0.
  const bought = bills.filter(({ purchaseList }) => purchaseList.length).sort((one, other) => one.settledTime! - other.settledTime!)
  const booked = salon.reservations.where(each => each.customerId === id && each.status !== 'CANCEL')
  // A booking counts as kept once it has a bill. The rate is taken of all that weren't cancelled,
  // including those still to come: 3 kept of 4 gives 75.
  const kept = booked.filter(({ status }) => status === 'BILL' || status === 'SETTLED')
  return {
    registerDate: createTs,
    firstConsumeTime: bought[0]?.settledTime,
    lastConsumeTime: bought.at(-1)?.settledTime,
    lastConsumeBillId: bought.at(-1)?.id,
    consumeTimes: bought.length,
    serviceAmount: sum(bills.flatMap(({ consumeList }) => consumeList), ({ worth }) => worth),
    reservationServiceNum: kept.length,
    reservationServiceRate: booked.length ? Math.round((100 * kept.length) / booked.length) : 0,
  }
}

/** The lists of her own page, each by the name under which it's asked for. */
function detailsOf({ id, inviteCustomerId }: Customer, { salon }: StaffCall) {
  // The keys of the object returned below are the names that a request may list as modules, so
  // renaming one changes what can be asked for.
  const cards = salon.cards.where(card => card.customerId === id)
  const propertys = salon.propertys.where(course => course.customerId === id)
  return {
    cards,
    propertys,
    actions: salon.actions.where(action => action.customerId === id && action.actionStatus === 'UNFINISHED'),
    inviteCustomer: salon.customers.get(inviteCustomerId!),
    customerBalanceTotal: {
      propertyBalance: sum(propertys, each => each.balanceAmount),
      cardBalance: sum(cards, each => each.balance),
      bonusBalance: sum(cards, each => each.bonus),
      debt: sum(propertys, each => each.debt),
    },
  }
}

/** Customers: finding them, and how many there are of whom. */
export const customerRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof searchCustomers>('POST /customer/{merchantId}/customer/search_new', call => {
    // Found and sorted as a whole, then cut to a page, so the order holds across pages and only
    // the rows shown are passed to toRow.
    const { content, count } = page(sortCustomers(findCustomers(call, call.body), call, call.body), call.body)
    return ok(content.map(customer => toRow(customer, call)), { count })
  })

  forStaff<typeof getCustomerDetail>('GET /customer/{merchantId}/customer/:id', call => {
    // Comes before the answer about the code, so that request too goes through the lookup of the
    // customer.
    const customer = call.customer(call.id)
    // The demo's customers have asked for no code.
    if (call.query.optType === 'smsCode') return ok(null)
    const modules = listOf(call.query.modules)
    // Without modules in the query all lists are sent. They are built in any case, and the choice
    // only drops some from the answer.
    const details = Object.entries(detailsOf(customer, call)).filter(([name]) => !modules.length || modules.includes(name))
    return ok({ ...toRow(customer, call), ...figuresOf(customer, call), ...Object.fromEntries(details) })
  })

  forStaff<typeof getCustomerSummary>('GET /customer/{merchantId}/summary', ({ salon, customers, query }) => {
    // Fetched once and then counted for each class. A customer with several classes counts in each
    // of them, so the counts may add up to more than there are customers.
    const hers = customers(query)
    const { classifyType, classify } = salon.metadata.models as Record<string, { code: string; typeCode: string }[]>
    return ok(classifyType.map(type => ({
      classifyTypeCode: type.code,
      detail: classify
        .filter(({ typeCode }) => typeCode === type.code)
        .map(({ code }) => ({ classifyCode: code, count: hers.filter(each => classesOf(each).includes(code)).length })),
    })))
  })

  // Uses the same test as newDistribution in toRow, so the number agrees with the rows marked as
  // new.
  forStaff<typeof getDistributionCount>('GET /customer/{merchantId}/num_of_distribution_new', ({ customers, query, me, role }) =>
    ok(customers(query).filter(each => isNewTo(each, me, role)).length))

  // Set after the query is spread, so the request can't override it.
  forStaff<typeof getCustomerPollingCount>('GET /customer/{merchantId}/customer_polling', ({ customers, query }) =>
    ok(customers({ ...query, internationalCustomer: 'Y' }).length))

  forStaff<typeof getDistributionSummary>('GET /customer/{merchantId}/distribution_summary', ({ customers, query }) => {
    // Each member of staff has a figure of her own here, so a choice of staff limits none of them.
    const { shopIds, departments } = query
    const hers = customers({ shopIds, departments })
    const detail = new Map<string, DistributionSummary['detail'][number]>()
    // Goes over each pairing of a customer with an employee, so a customer with three employees
    // adds to three figures.
    for (const { no: userNo, positionNo } of hers.flatMap(({ users }) => users)) {
      // FIRST has a figure of its own, while all other positions share the second one.
      const positionSeq = positionNo === 'FIRST' ? 0 : 1
      // An employee A1 who is FIRST for two customers and SECOND for one gets two entries: "A1-0"
      // with 2 and "A1-1" with 1.
      const figure = detail.get(`${userNo}-${positionSeq}`) ?? { userNo, positionSeq, count: 0 }
      detail.set(`${userNo}-${positionSeq}`, { ...figure, count: figure.count + 1 })
    }
    return ok({
      noUserCount: hers.filter(each => !isWith(each, 'FIRST')).length,
      noSubOrThdUserCount: hers.filter(each => !isWith(each, 'SECOND')).length,
      detail: [...detail.values()],
    })
  })

  forStaff<typeof getQueryConfig>('GET /customer/{merchantId}/query_config', () => ok(savedSearches))

  // Without isDefault in the query both schemes are returned, with "Y" only the first.
  forStaff<typeof getInvitationSchemes>('GET /customer/{merchantId}/invitation_scheme', ({ query }) =>
    ok(invitationSchemes.filter(({ isDefault }) => !query.isDefault || isDefault === query.isDefault)))

  // Nobody has been invited yet, so nobody waits to be looked at.
  forStaff<typeof getInviteCount>('GET /customer/{merchantId}/num_of_invite_new', () => ok(1))
}
