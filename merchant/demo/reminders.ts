import type { EpochMs } from '@/core/wire'
import { goods } from '../salon/config/catalogue'
import type { Bill, Customer } from '../salon/records'
import { day, midnight } from '../salon/time'
import { createConsultation } from './consultations'
import type { DemoStep } from './step'
import { createToDos } from './to-dos'

/** So many days after a service, and after an article was bought, somebody asks how it went. */
const itemCycle = 7
const goodsCycle = 30

const messages: [status: string, content: string][] = [
  ['AUDIT_FINISHED', '亲爱的顾客，您的护理周期到了，期待您的光临。'],
  ['AUDIT_FAILED', '本周到店可享双倍积分。'],
  ['AUDITING', '您预约的项目已更新，请留意。'],
]

/** What else there is to do: who is due by her own habit, how something she used or bought does her good, whom to greet. */
export const addToDos: DemoStep = (salon, random, now) => {
  const { remind } = createToDos(salon, random, now)
  const isNear = (date: EpochMs) => Math.abs(date - midnight(now)) <= 5 * day
  const booked = new Set(salon.reservations.where(each => each.startTime > now).map(each => each.customerId))

  function remindOfVisit(customer: Customer) {
    const { id, lastServiceTime, serviceCycle } = customer
    const due = lastServiceTime ? midnight(lastServiceTime, serviceCycle) : 0
    if (isNear(due) && !booked.has(id)) remind(customer, 'SERVICE_CYCLE', due, { ext: { consumeTime: lastServiceTime } })
  }

  function remindOfUse(customer: Customer, { id: billId, submitTime: consumeTime, consumeList, purchaseList }: Bill) {
    const used = midnight(consumeTime, itemCycle)
    if (consumeList.length && isNear(used) && random.chance(0.1)) {
      remind(customer, 'ITEM_CYCLE', used, { ext: { consumeTime, billId, items: [{ item: consumeList[0].item }] } })
    }
    const bought = midnight(consumeTime, goodsCycle)
    const article = purchaseList.find(({ item: [{ id }] }) => goods.some(each => each.id === id))
    if (article && isNear(bought)) {
      const ext = { consumeTime, billId, days: goodsCycle, items: [{ item: article.item }] }
      remind(customer, 'GOODS_PURCHASE_CYCLE', bought, { ext })
    }
  }

  function remindOfGreeting(customer: Customer) {
    const action = remind(customer, random.pick(['CALL', 'GREETING', 'SMS']), midnight(now, random.between(-6, 6)))
    if (action.type !== 'SMS') return
    const [relatedStatus, smsContent] = random.pick(messages)
    const { id: customerActionId, customerId, shopId } = action
    salon.mappings.add({ type: 'SMS', customerActionId, customerId, shopId, relatedStatus, ext: { smsContent } })
  }

  /** The shop's owner has asked for these in one go. */
  function remindOfParty(customer: Customer) {
    const [{ id, name }] = salon.staff.where(({ shopId, levels }) => shopId === customer.shopId && !levels.length)
    const batchCreateSerial = `party-${customer.shopId}`
    remind(customer, 'GREETING', midnight(now), { remark: ['邀请参加周末的会员沙龙'], createUser: { id, name }, batchCreateSerial })
  }

  for (const customer of salon.customers.values()) {
    if (!customer.users.length || customer.isInvalid === 'Y') continue
    random.restart(customer.id, 2)
    remindOfVisit(customer)
    if (random.chance(0.05)) remindOfGreeting(customer)
    if (random.chance(0.15)) remindOfParty(customer)
    if (random.chance(0.015)) {
      const { id, createTs, propertyList } = createConsultation(salon, customer, random, now)
      remind(customer, 'CONSULT_UNCOMPLETED', midnight(createTs, 3), { ext: { createTs, consult: { id, propertyList } } })
    }
  }
  for (const bill of salon.bills.values()) {
    const customer = salon.customers.get(bill.customerId)!
    if (bill.status === 'NORMAL' && customer.users.length) remindOfUse(customer, bill)
  }
}
