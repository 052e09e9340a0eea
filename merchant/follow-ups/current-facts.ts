import type { EpochMs, Fen, Id } from '@/core/wire'
import { cardTypes } from '../config/catalogue'
import { addUp } from '../salon/figures'
import type { Customer, CustomerAction, CustomerCard, CustomerCoupon, CustomerEvent, CustomerProperty, DatedAction } from '../salon/records'
import type { Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import { findRepeats } from './series'

/**
 * Events and to-dos are about facts that other records contain: the customer's last visit, birthday and assets. As long as an event or
 * to-do is unfinished, these facts are read at each request. A finished one keeps the facts of the time when it was finished.
 */

/** Returns the shop to which an event or to-do belongs: the customer's present shop. */
export const findShop = ({ customers }: Salon, { customerId }: Pick<CustomerEvent, 'customerId'>) => customers.get(customerId)?.shopId

const longestLunarYear = 385

/** Returns the customer's next five birthdays. */
function listBirthdays({ birthDay, birthType = 'S' }: Customer, from: EpochMs): EpochMs[] {
  if (!birthDay) return []
  const [month, day] = birthDay.split('-').map(Number) as [number, number]
  return findRepeats({ type: 'YEAR', month, day, dateType: birthType }, from)
}

/**
 * Returns the date of a customer's birth, in the year 2000 if the year is unknown. For a lunar birthday, returns the birthday that is
 * nearest to today instead. Returns `undefined` if the birthday is unknown.
 */
function findBirthDay(customer: Customer): EpochMs | undefined {
  const { birthYear = 2000, birthDay, birthType } = customer
  if (!birthDay) return
  if (birthType !== 'L') return new Date(`${birthYear}/${birthDay.replace('-', '/')}`).getTime()
  const today = midnight(Date.now())
  const birthdays = listBirthdays(customer, midnight(today, -longestLunarYear))
  return birthdays.sort((a, b) => Math.abs(a - today) - Math.abs(b - today))[0]
}

/**
 * Returns the money on these cards and the uses of these courses that are left at `now`. Doesn't include the bonuses that the salon has
 * given on cards.
 */
export const addUpRemaining = (cards: CustomerCard[], courses: CustomerProperty[], now: EpochMs) => ({
  cardBalance: cards.reduce((sum, { status, balance }) => sum + (status === 'NORMAL' ? balance : 0), 0),
  propertyTimes: courses.reduce((sum, { times, invalidTime = Infinity }) => sum + (invalidTime > now ? times : 0), 0),
})

const findRemaining = ({ cards, propertys }: Salon, customerId: Id) =>
  addUpRemaining(
    cards.where(card => card.customerId === customerId),
    propertys.where(course => course.customerId === customerId),
    Date.now(),
  )

export interface ExpiringBenefits {
  propertys?: CustomerProperty[]
  coupons?: CustomerCoupon[]
}

/** Returns the expiring courses and coupons of an event, without those that the customer has used up. */
export const readBenefits = ({ propertys = [], coupons = [] }: ExpiringBenefits) => ({
  propertys: propertys.filter(({ times, isUnLimitTimes }) => times > 0 || isUnLimitTimes === 'Y'),
  coupons: coupons.filter(({ status }) => status === 'UN_USE'),
})

interface ExpiringGrade {
  startTime?: EpochMs
  /** Money that the customer has spent since `startTime`. */
  amount?: Fen
  /** Money that the customer still has to spend to keep the grade. */
  needAmont?: Fen
}

/**
 * Returns the field `ext` of an event about an expiring grade with current values. `needAmont`, the amount that is missing to keep the
 * grade, is only included if `ext` already contains it.
 */
function readGrade({ bills, customers, metadata }: Salon, customerId: Id, ext: ExpiringGrade) {
  const own = bills.where(bill => bill.customerId === customerId)
  const amount = addUp(own, { from: ext.startTime ?? 0, until: Date.now() }).cash
  const { gradeNo } = customers.get(customerId)!
  const grades = metadata.models.customerGradeConfig as { no: string; name: string }[]
  const gradeName = grades.find(({ no }) => no === gradeNo)?.name
  const price = cardTypes.find(({ no }) => no === gradeNo)?.price ?? 0
  return { ...ext, gradeName, amount, ...(ext.needAmont !== undefined && { needAmont: Math.max(0, price - amount) }) }
}

function readDetails(salon: Salon, type: string, { customerId, ext }: Pick<CustomerEvent, 'customerId' | 'ext'>) {
  if (!ext) return {}
  if (type === 'RIGHTS_REMIND') return { ext: { ...ext, ...readBenefits(ext) } }
  return type === 'GRADE_REMIND' ? { ext: readGrade(salon, customerId, ext) } : {}
}

/**
 * Returns the date that an event is about: the last visit for an absence ("SERVICE"), or the birthday. For a finished event, returns the
 * dates that are stored in it.
 */
export function readDates({ customers }: Salon, event: CustomerEvent): Pick<CustomerEvent, 'lastServiceTime' | 'birthDay'> {
  const { eventType, eventStatus, lastServiceTime, birthDay } = event
  const customer = customers.get(event.customerId)!
  if (eventStatus === 'FINISHED') return { lastServiceTime, birthDay }
  if (eventType === 'SERVICE') return { lastServiceTime: customer.lastServiceTime }
  return eventType === 'BIRTH' ? { birthDay: findBirthDay(customer) } : {}
}

/**
 * Returns a copy of an event. If the event is unfinished, the copy contains the current facts, such as the customer's last visit.
 * Store the copy when an employee finishes the event, because a finished event keeps its stored facts.
 */
export const withCurrentFacts = (salon: Salon, event: CustomerEvent): CustomerEvent => ({
  ...event,
  ...readDates(salon, event),
  ...(event.eventStatus === 'UNFINISHED' && {
    ...readDetails(salon, event.eventType, event),
    ...(event.eventType === 'RIGHTS' && findRemaining(salon, event.customerId)),
  }),
})

/** Returns a copy of a to-do with its shop and, if it is unfinished, with the current facts, such as the remaining balance. */
export function toToDo<ToDo extends DatedAction | CustomerAction>(salon: Salon, toDo: ToDo): ToDo {
  const { type, actionStatus, customerId, eventId } = toDo
  // Visits, purchases and bookings have a shop of their own.
  const shopId = 'shopId' in toDo ? toDo.shopId : findShop(salon, toDo)
  const current = { ...toDo, shopId, ...(eventId && salon.events.get(eventId)?.status === 'DELETED' && { eventId: null }) }
  if (actionStatus === 'FINISHED') return current
  if (type !== 'RIGHTS') return { ...current, ...readDetails(salon, type, toDo as CustomerAction) }
  const { cardBalance: customerAmount, propertyTimes: customerPropertyTimes } = findRemaining(salon, customerId)
  return { ...current, ext: { customerAmount, customerPropertyTimes } }
}

/**
 * Moves a customer's unfinished to-dos about the birthday to the next birthday, and returns whether any were moved. If the birthday is
 * unknown, these to-dos stay on their day. Has to be called after the date of the birthday was changed.
 */
export function moveBirthdayToDos({ actions }: Salon, customer: Customer) {
  const [next] = listBirthdays(customer, midnight(Date.now()))
  if (!next) return false
  const toDos = actions.where(each => each.customerId === customer.id && each.type === 'BIRTH' && each.actionStatus === 'UNFINISHED')
  for (const toDo of toDos) toDo.actionTime = next
  return toDos.length > 0
}
