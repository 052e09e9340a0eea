import type { ListedEvent } from '@/core/calls/events'
import type { VisitReview } from '@/core/records/review'
import type { EpochMs, Id } from '@/core/wire'
import { parseIds, type StaffCall } from '../api'
import type { Review, CustomerEvent } from '../salon/records'
import type { Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import type { Columns } from '../sorting'
import { wechatIdsOf } from '../wechat/wechat'
import { findShop, readBenefits, readDates, withCurrentFacts } from './current-facts'

/**
 * Returns the unfinished events (or finished ones) about the customers whom the query selects and the user may see. The result contains
 * events of all kinds, but no deleted ones. `adviserNos` and `beauticianNos` in the query contain ids, not staff numbers.
 */
export function findEvents({ customers, salon, query }: StaffCall, eventStatus: CustomerEvent['eventStatus'] = 'UNFINISHED') {
  /** Returns the staff numbers for ids in the query. An unknown id becomes "nobody", because an empty text would match all customers. */
  const toStaffNos = (userIds?: string) =>
    parseIds(userIds)
      .map(id => salon.staff.get(id)?.no ?? 'nobody')
      .join()
  const staff = { adviserNos: toStaffNos(query.adviserNos), beauticianNos: toStaffNos(query.beauticianNos) }
  const customerIds = new Set(customers({ ...query, ...staff }).map(each => each.id))
  return salon.events.where(each => each.eventStatus === eventStatus && each.status === 'NORMAL' && customerIds.has(each.customerId))
}

const newestFirst = (a: { id: Id; createTs: EpochMs }, b: { id: Id; createTs: EpochMs }) => b.createTs - a.createTs || b.id - a.id

/** Returns the follow-ups of an event, newest first, including deleted ones. */
const findFollowUps = ({ eventFlows }: Salon, eventId: number) => eventFlows.where(each => each.eventId === eventId).sort(newestFirst)

/**
 * Returns a review with the customer and the services of the visit. For a bad review, also returns the state and the follow-ups of the
 * event about the review, unless the event was deleted.
 */
export function toReview(salon: Salon, review: Review): VisitReview {
  const { billId, customerId, eventId } = review
  const bill = salon.bills.get(billId)!
  const event = salon.events.get(eventId!)
  return {
    ...review,
    consumeTime: bill.submitTime,
    customer: salon.customers.get(customerId),
    serviceDetail: bill.consumeList.map(({ item, num, isUnLimitTimes, billUserList }) => ({
      billDetail: { no: bill.no, users: billUserList.map(({ userName: name, positionNo }) => ({ name, positionNo })) },
      property: item,
      times: -num,
      isUnLimitTimes,
      consumeTime: bill.submitTime,
    })),
    ...(event?.status === 'NORMAL' && {
      flow: findFollowUps(salon, event.id).filter(({ status }) => status === 'NORMAL'),
      flowStatus: event.eventStatus,
    }),
  }
}

export function toEvent({ salon, me }: Pick<StaffCall, 'salon' | 'me'>, stored: CustomerEvent): ListedEvent {
  const { readBy, ...event } = withCurrentFacts(salon, stored)
  const [review] = event.eventType === 'ASSESSMENT' ? salon.assessments.where(each => each.eventId === event.id) : []
  return {
    ...event,
    shopId: findShop(salon, event),
    ...(review && { ext: { ...toReview(salon, review) } }),
    isRead: readBy.includes(me.id) ? 'Y' : 'N',
    customerSnapshot: { ...salon.customers.get(event.customerId)!, userWxId: wechatIdsOf(salon).get(event.customerId) },
    eventFlow: findFollowUps(salon, event.id),
  }
}

/**
 * Returns the start of the birthday that is nearest to today, which can be in the past. In years without 29 February, a birthday on this
 * day is on the 28th.
 */
function findNearestBirthday(birthDay: EpochMs): EpochMs {
  const today = midnight(Date.now())
  const [month, day] = [new Date(birthDay).getMonth(), new Date(birthDay).getDate()]
  const birthdays = [-1, 0, 1].map(more => {
    const year = new Date(today).getFullYear() + more
    const lastDay = new Date(year, month + 1, 0).getDate()
    return new Date(year, month, Math.min(day, lastDay)).getTime()
  })
  return birthdays.sort((a, b) => Math.abs(a - today) - Math.abs(b - today))[0]!
}

function findFirstExpiry({ ext }: CustomerEvent): EpochMs | undefined {
  const { propertys, coupons } = readBenefits(ext ?? {})
  return propertys[0]?.invalidTime ?? coupons[0]?.invalidEndTime
}

function getDeadline(salon: Salon, event: CustomerEvent) {
  const { birthDay } = readDates(salon, event)
  return birthDay ? findNearestBirthday(birthDay) : Number(findFirstExpiry(event) ?? event.ext?.endTime ?? 0)
}

export const byDeadline = (salon: Salon) => (a: CustomerEvent, b: CustomerEvent) =>
  getDeadline(salon, a) - getDeadline(salon, b) || newestFirst(a, b)

export const eventColumns = (salon: Salon): Columns<CustomerEvent> => {
  const latest = new Map<number, EpochMs>()
  for (const { eventId, createTs } of salon.eventFlows.values()) latest.set(eventId, Math.max(createTs, latest.get(eventId) ?? 0))
  return {
    // Time of the latest follow-up. An event without one is sorted by its creation or, if it has a deadline, as the newest.
    'f.create_ts': event => latest.get(event.id) ?? (getDeadline(salon, event) ? Number.MAX_SAFE_INTEGER : event.createTs),
    'e.last_service_time': event => readDates(salon, event).lastServiceTime,
    'e.birth_day': event => getDeadline(salon, event) || undefined,
    'e.rights_invalid_time': findFirstExpiry,
  }
}
