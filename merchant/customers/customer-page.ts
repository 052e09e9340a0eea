import type { CustomerBalance } from '@/core/records/assets'
import type { CustomerDetail } from '@/core/records/customer'
import type { EpochMs } from '@/core/wire'
import { pointsOf } from './histories/points'
import { kindsOfItem, purchasesOf } from './histories/purchases'
import { profileCompletion } from './profile-forms'
import { toToDo } from '../follow-ups/current-facts'
import type { Customer, CustomerCard, CustomerProperty } from '../salon/records'
import type { Salon } from '../salon/salon'
import { calculateShowRate, hasCome } from '../service-logs/work-audit'

const sum = <Row>(rows: Row[], valueOf: (row: Row) => number) => rows.reduce((total, row) => total + valueOf(row), 0)

export const findLastPurchases = ({ bills }: Salon) =>
  new Map(
    bills
      .where(({ status, settledTime, purchaseList }) => status === 'NORMAL' && !!settledTime && purchaseList.length > 0)
      .map(({ customerId, submitTime }) => [customerId, submitTime]),
  )

/**
 * Returns the figures on the customer's page. Only settled bills count. Bills for cards and exchanges don't add to the number of purchases
 * (see `purchasesOf`), but can determine the times of the first and the last purchase.
 */
export function calculateFigures(customer: Customer, salon: Salon): Partial<CustomerDetail> {
  const { id, createTs } = customer
  const bills = salon.bills.where(bill => bill.customerId === id && bill.status === 'NORMAL' && !!bill.settledTime)
  const bought = bills.filter(({ purchaseList }) => purchaseList.length)
  const booked = salon.reservations.where(each => each.customerId === id && each.status !== 'CANCEL')
  return {
    registerDate: createTs,
    firstConsumeTime: bought[0]?.submitTime,
    lastConsumeTime: bought.at(-1)?.submitTime,
    lastConsumeBillId: bought.at(-1)?.id,
    consumeTimes: purchasesOf(salon, id, [...kindsOfItem]).length,
    serviceAmount: sum(
      bills.flatMap(({ consumeList }) => consumeList),
      ({ worth }) => worth,
    ),
    reservationServiceNum: booked.filter(hasCome).length,
    reservationServiceRate: calculateShowRate(booked),
    profileProportion: profileCompletion(salon, customer),
    point: { onlinePoint: pointsOf(salon, id) },
  }
}

/** Returns a course with additional fields for the customer's page, which treats the course as unused if `canNum` equals `num`. */
const toAsset = (asset: CustomerProperty): CustomerProperty => ({ isValid: 'Y', num: 1, canNum: asset.lastConsumeTime ? 0 : 1, ...asset })

/** Returns a customer's balances and debt. Leaves out expired courses and cards, but includes the debt for expired courses. */
function calculateBalance(cards: CustomerCard[], propertys: CustomerProperty[], now: EpochMs): Required<CustomerBalance> {
  const isValid = ({ invalidTime }: { invalidTime?: EpochMs }) => !invalidTime || invalidTime > now
  const usable = cards.filter(card => card.status !== 'DELETED' && isValid(card))
  return {
    propertyBalance: sum(propertys.filter(isValid), each => each.balanceAmount),
    cardBalance: sum(usable, each => each.balance),
    bonusBalance: sum(usable, each => each.bonus),
    debt: sum(propertys, each => each.debt),
  }
}

/** Returns the parts of a customer's record that the app can request by name, such as cards, courses, open to-dos and the inviter. */
export function findCustomerParts({ id, inviteCustomerId }: Customer, salon: Salon) {
  const cards = salon.cards.where(card => card.customerId === id)
  const propertys = salon.propertys.where(course => course.customerId === id).map(toAsset)
  return {
    cards,
    propertys,
    customerMappingList: cards.filter(({ cardFrom }) => cardFrom).map(({ cardFrom, cardNo }) => ({ channel: cardFrom, no: cardNo })),
    actions: salon.actions
      .where(action => action.customerId === id && action.actionStatus === 'UNFINISHED')
      .map(action => toToDo(salon, action))
      .sort((a, b) => a.actionTime - b.actionTime),
    inviteCustomer: salon.customers.get(inviteCustomerId!),
    customerBalanceTotal: calculateBalance(cards, propertys, Date.now()),
  }
}
