import type { getAutoFinishCount } from '@/core/calls/actions'
import type { createEventFlow, getReview, getEventDetail, getEventList, updateEvent, updateEventFlow } from '@/core/calls/events'
import type { getEventCount } from '@/core/calls/figures'
import { eventChange, followUpChange, followUpCreation } from '@/core/records/event'
import { noteLimits } from '@/core/records/note'
import type { Routes, StaffCall } from '../api'
import { findShop, withCurrentFacts } from './current-facts'
import { byDeadline, eventColumns, findEvents, toEvent, toReview } from './event-lists'
import { found, ok, page, Refusal } from '../replies'
import type { CustomerEvent, EventFollowUp, EventType } from '../salon/records'
import { midnight } from '../salon/time'
import { refuseUnless } from '../sign-in/roles'
import { byColumn } from '../sorting'

function findEvent({ salon, customer }: StaffCall<unknown>, id: unknown): CustomerEvent {
  const event = found(salon.events.get(Number(id)))
  customer(event.customerId)
  if (event.status === 'DELETED') throw new Refusal('NOT_FOUND', '该事件已经被删除')
  return event
}

function parseFollowUp({ content = '', imgs = [] }: Partial<Pick<EventFollowUp, 'content' | 'imgs'>>) {
  const { characters, pictures } = noteLimits
  if (String(content).length > characters || imgs.length > pictures) {
    throw new Refusal('INVALID_PARAMS', `请输入${characters}个字符以内的跟进描述`)
  }
  return { content: String(content), imgs: imgs.map(String) }
}

export const eventRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getEventCount>('GET /customer/{merchantId}/event_num', call => {
    refuseUnless(call.me, 'seeEvents')
    const events = findEvents(call)
    const today = midnight(Date.now())
    const count = (type: EventType, name: string) => {
      const ofType = events.filter(event => event.eventType === type)
      return [
        [`${name}Count`, ofType.length],
        [`${name}NewCount`, ofType.filter(event => event.createTs >= today).length],
      ]
    }
    return ok(
      Object.fromEntries([
        ...count('SERVICE', 'longTimeAction'),
        ...count('BIRTH', 'birthAction'),
        ...count('RIGHTS', 'rightsAction'),
        ...count('RIGHTS_REMIND', 'rightsRemind'),
        ...count('ASSESSMENT', 'assessment'),
        ...count('GRADE_REMIND', 'gradeRemind'),
      ]),
    )
  })

  forStaff<typeof getEventList>('GET /customer/{merchantId}/event_list', call => {
    const { type, status, optType, customerId } = call.query as Record<string, string | undefined>
    if (optType === 'WE_COM_PORTRAIT') {
      const { id } = call.customer(customerId)
      const events = call.salon.events.where(
        event => event.customerId === id && event.status === 'NORMAL' && (!type || event.eventType === type),
      )
      const { content, count } = page(
        events.sort((a, b) => b.createTs - a.createTs),
        call.query,
      )
      return ok(
        content.map(event => toEvent(call, event)),
        { count },
      )
    }
    refuseUnless(call.me, 'seeEvents')
    const [compare, compareDeadlines] = [byColumn(eventColumns(call.salon), call.query), byDeadline(call.salon)]
    const events = findEvents(call, status === 'Y' ? 'FINISHED' : 'UNFINISHED')
      .filter(event => !type || event.eventType === type)
      .sort((a, b) => compare(a, b) || compareDeadlines(a, b))
    const { content, count } = page(events, call.query)
    return ok(
      content.map(event => toEvent(call, event)),
      { count },
    )
  })

  forStaff<typeof getAutoFinishCount>('GET /customer/{merchantId}/auto_finish_count', call => {
    const today = midnight(Date.now())
    const finished = call.salon.eventFlows.where(flow => flow.createUser.name === 'SYSTEM' && flow.createTs >= today)
    const finishedIds = new Set(finished.map(flow => flow.eventId))
    return ok(findEvents(call, 'FINISHED').filter(event => event.eventType === call.query.type && finishedIds.has(event.id)).length)
  })

  forStaff<typeof getEventDetail>('GET /customer/{merchantId}/event_detail/:id', call => {
    const event = findEvent(call, call.id)
    if (!event.readBy.includes(call.me.id)) event.readBy.push(call.me.id)
    return ok(toEvent(call, event))
  })

  forStaff<typeof updateEvent>('PATCH /customer/{merchantId}/event', eventChange, call => {
    const { me, body } = call
    const event = findEvent(call, body.id)
    if (body.status === 'DELETED') {
      refuseUnless(me, 'deleteEvents')
      event.status = 'DELETED'
      call.announceChange('EVENT', findShop(call.salon, event))
      return ok(null, { message: '删除成功' })
    }
    refuseUnless(me, 'reopenEvents')
    if (body.eventStatus !== 'UNFINISHED') throw new Refusal('INVALID_PARAMS', '参数校验失败')
    event.eventStatus = 'UNFINISHED'
    call.announceChange('EVENT', findShop(call.salon, event))
    return ok(null, { message: '修改成功' })
  })

  forStaff<typeof createEventFlow>('POST /customer/{merchantId}/event_flow', followUpCreation, call => {
    const { salon, me, body } = call
    const event = findEvent(call, body.eventId)
    const text = parseFollowUp(body)
    if (event.eventStatus === 'FINISHED') throw new Refusal('EVENT_FINISHED', '该事件已经完成')
    const createUser = { id: me.id, name: me.name }
    salon.eventFlows.add({ eventId: event.id, ...text, status: 'NORMAL', createUser, createTs: Date.now() })
    if (body.isFinished === 'Y') Object.assign(event, withCurrentFacts(salon, event), { eventStatus: 'FINISHED' })
    call.announceChange('EVENT', findShop(salon, event))
    return ok(null, { message: '保存成功' })
  })

  forStaff<typeof updateEventFlow>('PATCH /customer/{merchantId}/event_flow/:id', followUpChange, call => {
    const { salon, me, id, body } = call
    const flow = found(salon.eventFlows.get(id))
    const event = findEvent(call, flow.eventId)
    if (flow.createUser.id !== me.id) throw new Refusal('AUTHORITY_FAIL', '只能修改自己的跟进记录')
    Object.assign(flow, parseFollowUp(body), { status: body.status === 'DELETED' ? 'DELETED' : 'NORMAL' })
    call.announceChange('EVENT', findShop(salon, event))
    return ok(null, { message: '保存成功' })
  })

  forStaff<typeof getReview>('GET /customer/{merchantId}/assessment_detail', ({ salon, query, customer }) => {
    const [match] = salon.assessments.where(({ id, billId }) =>
      query.billIds ? billId === Number(query.billIds) : id === Number(query.id),
    )
    const review = found(match)
    customer(review.customerId)
    return ok(toReview(salon, review))
  })
}
