import type { EpochMs } from '@/core/wire'
import type { Customer, CustomerAction, CustomerEvent, EventType } from '../salon/records'
import type { Salon } from '../salon/salon'
import { createStaffFinder } from '../salon/staff'
import { midnight, minute } from '../salon/time'
import { feedbacksOf } from './texts/feedbacks'
import type { Random } from './random'
import { subtractWorkingHours } from './working-hours'

/** Returns functions that add events about customers, and to-dos for their advisers. Some of them are already finished, at random. */
export function createToDos(salon: Salon, random: Random, now: EpochMs) {
  const today = midnight(now)
  const byNo = createStaffFinder(salon.staff)
  const adviserOf = (customer: Customer) => byNo(customer.shopId, customer.distributionUserNo)!

  function addEvent(customer: Customer, eventType: EventType, createTs: EpochMs, fields: Partial<CustomerEvent>) {
    return salon.events.add({
      eventType,
      eventStatus: 'UNFINISHED',
      status: 'NORMAL',
      customerId: customer.id,
      createTs,
      readBy: [],
      ...fields,
    })
  }

  const addFollowUp = ({ id: eventId }: CustomerEvent, content: string, createTs: EpochMs, createUser: { id: number; name: string }) =>
    salon.eventFlows.add({ eventId, content, imgs: [], status: 'NORMAL', createUser, createTs })

  const pickTimeOn = (date: EpochMs) => midnight(date) + random.between(10 * 60, 19 * 60) * minute

  return {
    /**
     * Adds an event and returns it. In about a third of the cases the adviser has already followed it up. This has finished the event,
     * unless it is about a long absence.
     */
    addEvent(customer: Customer, eventType: EventType, createTs: EpochMs, fields: Partial<CustomerEvent>): CustomerEvent {
      const event = addEvent(customer, eventType, createTs, fields)
      const isOfSystem = createTs === midnight(createTs)
      const followedUp = pickTimeOn(isOfSystem ? createTs : midnight(createTs, 1))
      const isUrgent = eventType === 'ASSESSMENT' && createTs < midnight(now, -5)
      if (!random.chance(isUrgent ? 0.9 : 0.3) || followedUp > now) return event
      const { id, name } = adviserOf(customer)
      addFollowUp(event, random.pick(feedbacksOf(eventType)), followedUp, { id, name })
      // Events about an absence stay unfinished until the customer comes back, as in a search for absent customers.
      if (eventType !== 'SERVICE') event.eventStatus = 'FINISHED'
      return event
    },

    /** Adds an event that the system has finished because the reason for it no longer exists. */
    addFinishedEvent(
      customer: Customer,
      eventType: EventType,
      [from, until]: [EpochMs, EpochMs],
      reason: string,
      fields: Partial<CustomerEvent>,
    ) {
      const event = addEvent(customer, eventType, from, fields)
      event.eventStatus = 'FINISHED'
      addFollowUp(event, reason, until, { id: 0, name: 'SYSTEM' })
    },

    /** Adds a to-do and returns it. It is finished if its event is or, without an event, in most cases if its day is over. */
    addToDo(customer: Customer, type: string, plannedTime: EpochMs, fields: Partial<CustomerAction> = {}): CustomerAction {
      const { id, name } = adviserOf(customer)
      const event = salon.events.get(fields.eventId!)
      const followUp = event && salon.eventFlows.where(({ eventId }) => eventId === event.id)[0]
      const isDone = event ? event.eventStatus === 'FINISHED' : plannedTime < today && random.chance(0.85)
      // A finished to-do can't be planned for a day after the adviser has talked with the customer.
      const actionTime = isDone && followUp ? Math.min(plannedTime, midnight(followUp.createTs)) : plannedTime
      return salon.actions.add({
        type,
        actionTime,
        actionStatus: isDone ? 'FINISHED' : 'UNFINISHED',
        remark: [],
        createTs: isDone && event ? event.createTs : subtractWorkingHours(Math.min(actionTime, now), 3),
        createUser: { id, name },
        customerId: customer.id,
        isNewAction: isDone ? 'N' : 'Y',
        ...(isDone && {
          feedback: followUp?.content ?? random.pick(feedbacksOf(type)),
          finishTs: followUp?.createTs ?? pickTimeOn(actionTime),
          finishUser: name,
        }),
        ...fields,
      })
    },
  }
}
