import type { EpochMs } from '@/core/wire'
import { eventRules } from '../follow-ups/event-rules'
import { goods } from '../config/catalogue'
import type { Bill, Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { findShopOwner } from '../salon/staff'
import { day, midnight } from '../salon/time'
import { createConsultation } from './consultations'
import { createRandom } from './random'
import type { DemoStep } from './step'
import { createToDos } from './to-dos'

const textMessages: [status: string, content: string][] = [
  ['AUDIT_FINISHED', '您该做下一次护理啦，欢迎预约到店。拒收请回复R'],
  ['AUDIT_FAILED', '本周到店可享双倍积分。拒收请回复R'],
  ['AUDITING', '您预约的项目有调整，详情请咨询门店。拒收请回复R'],
]

/** Adds to-dos that were due 6 to 40 days ago: to ask customers whether they were satisfied with a service. Most of them are finished. */
function addEarlierToDos(salon: Salon, now: EpochMs) {
  const random = createRandom()
  const { addToDo } = createToDos(salon, random, now)
  for (const { id: billId, customerId, status, submitTime: consumeTime, consumeList } of salon.bills.values()) {
    const customer = salon.customers.get(customerId)!
    const date = midnight(consumeTime, eventRules.serviceFeedback)
    const isEarlier = date < midnight(now, -5) && date >= midnight(now, -40)
    if (!isEarlier || status !== 'NORMAL' || !consumeList.length || !customer.users.length || !random.chance(0.35)) continue
    addToDo(customer, 'ITEM_CYCLE', date, { ext: { consumeTime, billId, items: [{ item: consumeList[0]!.item }] } })
  }
}

/** Adds the customers' to-dos that are due around today, and finished to-dos of the last weeks. */
export const addActions: DemoStep = (salon, random, now) => {
  const { addToDo } = createToDos(salon, random, now)
  const isNear = (date: number) => Math.abs(date - midnight(now)) <= 5 * day
  const booked = new Set(salon.reservations.where(each => each.startTime > now).map(each => each.customerId))

  function addDueVisit(customer: Customer) {
    const { id, lastServiceTime, serviceCycle } = customer
    const due = lastServiceTime ? midnight(lastServiceTime, serviceCycle) : 0
    if (isNear(due) && !booked.has(id)) addToDo(customer, 'SERVICE_CYCLE', due, { ext: { consumeTime: lastServiceTime } })
  }

  function addFeedbackRequests(customer: Customer, { id: billId, submitTime: consumeTime, consumeList, purchaseList }: Bill) {
    const afterService = midnight(consumeTime, eventRules.serviceFeedback)
    if (consumeList.length && isNear(afterService) && random.chance(0.1)) {
      addToDo(customer, 'ITEM_CYCLE', afterService, { ext: { consumeTime, billId, items: [{ item: consumeList[0]!.item }] } })
    }
    const afterPurchase = midnight(consumeTime, eventRules.goodsFeedback)
    const article = purchaseList.find(({ item }) => goods.some(({ id }) => id === item[0]!.id))
    if (article && isNear(afterPurchase)) {
      const ext = { consumeTime, billId, days: eventRules.goodsFeedback, items: [{ item: article.item }] }
      addToDo(customer, 'GOODS_PURCHASE_CYCLE', afterPurchase, { ext })
    }
  }

  function addGreeting(customer: Customer) {
    const action = addToDo(customer, random.pick(['CALL', 'GREETING', 'SMS']), midnight(now, random.between(-6, 6)))
    if (action.type !== 'SMS') return
    const [relatedStatus, content] = random.pick(textMessages)
    const smsContent = `【${salon.name}】${content}`
    const { id: customerActionId, customerId } = action
    salon.mappings.add({ type: 'SMS', customerActionId, customerId, relatedStatus, ext: { smsContent } })
  }

  function addPartyInvitation(customer: Customer) {
    const { id, name } = findShopOwner(salon.staff, customer.shopId!)!
    const batchCreateSerial = `party-${customer.shopId}`
    addToDo(customer, 'GREETING', midnight(now), { remark: ['邀请参加周末的会员沙龙'], createUser: { id, name }, batchCreateSerial })
  }

  for (const customer of salon.customers.values()) {
    if (!customer.users.length || customer.isInvalid === 'Y') continue
    random.restart(customer.id, 2)
    addDueVisit(customer)
    if (random.chance(0.05)) addGreeting(customer)
    if (random.chance(0.06)) addPartyInvitation(customer)
    if (random.chance(0.015)) {
      const { id, createTs, propertyList } = createConsultation(salon, customer, random, now)
      addToDo(customer, 'CONSULT_UNCOMPLETED', midnight(createTs, 3), { ext: { createTs, consult: { id, propertyList } } })
    }
  }
  for (const bill of salon.bills.values()) {
    const customer = salon.customers.get(bill.customerId)!
    if (bill.status === 'NORMAL' && customer.users.length) addFeedbackRequests(customer, bill)
  }
  addEarlierToDos(salon, now)
}
