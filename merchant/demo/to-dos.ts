import type { EpochMs } from '@/core/wire'
import type { Customer, CustomerAction, CustomerEvent, EventType } from '../salon/records'
import type { Salon } from '../salon/salon'
import { findByNo } from '../salon/staff'
import { day, hour, midnight } from '../salon/time'
import type { Random } from './random'

const feedbacks = ['最近出差，下周回来约时间', '已约好周末到店', '皮肤状态很好，很满意', '电话未接，已留言', '想了解新项目']

/** Lets the system notice things about customers, and gives their advisers to-dos; part of both is done already. */
export function createToDos(salon: Salon, random: Random, now: EpochMs) {
  const today = midnight(now)
  const byNo = findByNo(salon.staff)
  const adviserOf = (customer: Customer) => byNo(customer.shopId, customer.distributionUserNo)!

  function raise(customer: Customer, eventType: EventType, createTs: EpochMs, facts: Partial<CustomerEvent>) {
    return salon.events.add({
      eventType,
      eventStatus: 'UNFINISHED',
      status: 'NORMAL',
      shopId: customer.shopId!,
      customerId: customer.id,
      createTs,
      readBy: [],
      ...facts,
    })
  }

  function finish(event: CustomerEvent, content: string, createTs: EpochMs, createUser: { id: number; name: string }) {
    event.eventStatus = 'FINISHED'
    salon.eventFlows.add({ eventId: event.id, content, imgs: [], status: 'NORMAL', createUser, createTs })
  }

  return {
    /** Raises an event; staff have dealt with a third of them. */
    notice(customer: Customer, eventType: EventType, createTs: EpochMs, facts: Partial<CustomerEvent>): CustomerEvent {
      const event = raise(customer, eventType, createTs, facts)
      if (!random.chance(0.3)) return event
      const { id, name } = adviserOf(customer)
      finish(event, random.pick(feedbacks), Math.min(createTs + 9 * hour, now), { id, name })
      return event
    },

    /** An event that the system has finished by itself, since its reason is gone. */
    noticeOver(customer: Customer, eventType: EventType, [from, until]: [EpochMs, EpochMs], why: string, facts: Partial<CustomerEvent>) {
      finish(raise(customer, eventType, from, facts), why, until, { id: 0, name: 'SYSTEM' })
    },

    /** Adds a to-do for a day. One about an event is done when the event is, another mostly when its day is past. */
    remind(customer: Customer, type: string, actionTime: EpochMs, more: Partial<CustomerAction> = {}): CustomerAction {
      const { id, name } = adviserOf(customer)
      const event = salon.events.get(more.eventId!)
      const isDone = event ? event.eventStatus === 'FINISHED' : actionTime < today && random.chance(0.85)
      return salon.actions.add({
        type,
        actionTime,
        actionStatus: isDone ? 'FINISHED' : 'UNFINISHED',
        remark: [],
        createTs: Math.min(actionTime, now) - day,
        createUser: { id, name },
        customerId: customer.id,
        shopId: customer.shopId!,
        isNewAction: isDone ? 'N' : 'Y',
        ...(isDone && {
          feedback: random.pick(feedbacks),
          finishTs: Math.min(actionTime, today) - 6 * hour,
          finishUser: name,
        }),
        ...more,
      })
    },
  }
}
