import type { Customer, CustomerEvent, EventType } from '../salon/records'
import type { Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import { withCurrentFacts } from './current-facts'
import { eventRules } from './event-rules'

/**
 * For each kind of event, a function that tells whether the reason for the event no longer exists, and the note with which the system
 * then finishes it.
 */
const endings: Partial<Record<EventType, { note: string; isOver: (event: CustomerEvent, customer: Customer) => boolean }>> = {
  SERVICE: {
    note: '顾客已到店',
    isOver: (_, { lastServiceTime = 0 }) => lastServiceTime >= midnight(Date.now(), -eventRules.longAbsence),
  },
  RIGHTS: { note: '顾客已充值或购买项目', isOver: (_, { stage }) => stage === 'MEMBER' },
  RIGHTS_REMIND: {
    note: '权益已使用',
    isOver: ({ ext }) => !Object.values(ext ?? {}).some(benefits => Array.isArray(benefits) && benefits.length > 0),
  },
  GRADE_REMIND: { note: '顾客已达到保级条件', isOver: ({ ext }) => !ext?.needAmont },
}

/**
 * Finishes a customer's events and to-dos whose reason no longer exists, with a note by the system. For example, a visit finishes the event
 * about a long absence. The caller has to update the customer's record first, and announce the changes to the app afterwards.
 */
export function finishOutdatedEvents(salon: Salon, customer: Customer) {
  const now = Date.now()
  const ended = new Map<number, string>()
  for (const event of salon.events.where(each => each.customerId === customer.id && each.eventStatus === 'UNFINISHED')) {
    const ending = endings[event.eventType]
    if (!ending?.isOver(withCurrentFacts(salon, event), customer)) continue
    event.eventStatus = 'FINISHED'
    const content = `${ending.note}，事件自动完成`
    const createUser = { id: 0, name: 'SYSTEM' }
    salon.eventFlows.add({ eventId: event.id, content, imgs: [], status: 'NORMAL', createUser, createTs: now })
    ended.set(event.id, ending.note)
  }
  for (const toDo of salon.actions.where(each => each.customerId === customer.id && each.actionStatus === 'UNFINISHED')) {
    const hasCome = toDo.type === 'SERVICE_CYCLE' && Number(toDo.ext?.consumeTime) < (customer.lastServiceTime ?? 0)
    const note = hasCome ? endings.SERVICE!.note : ended.get(toDo.eventId!)
    if (note)
      Object.assign(toDo, {
        actionStatus: 'FINISHED',
        feedback: `${note}，事项自动完成`,
        finishTs: now,
        finishUser: '系统',
        isNewAction: 'N',
      })
  }
}
