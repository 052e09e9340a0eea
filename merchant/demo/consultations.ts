import type { EpochMs } from '@/core/wire'
import { servicesOf } from './config/catalogue'
import type { Bill, Consultation, Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day, dayStamp, hour, midnight } from '../salon/time'
import type { Random } from './random'
import type { DemoStep } from './step'

const conditions = ['对抗衰项目感兴趣，担心恢复期', '预算有限，想先体验一次', '想和家人商量后再决定']

const createNumber = ({ consultations }: Salon, at: EpochMs) => `ZX${dayStamp(at)}${String(consultations.size + 1).padStart(3, '0')}`

/** Adds the consultation that led to a purchase. */
export function addSuccessfulConsultation(salon: Salon, bill: Bill, arriveStoreType: Consultation['arriveStoreType']) {
  const { id: billId, no: billNo, submitTime, customerId, shopId, purchaseList } = bill
  const { userId, userName } = purchaseList[0].billExtList[0].billUserList[0]
  const colleagues = salon.staff.where(each => each.shopId === shopId && each.isReservation === 'Y')
  salon.consultations.add({
    consultNo: createNumber(salon, submitTime),
    createTs: submitTime - hour / 2,
    createUser: { name: userName },
    customerId,
    shopId,
    consult: { userId, userName },
    arriveStoreType,
    propertyList: purchaseList
      .filter(({ amount }) => amount)
      .map(({ item, num, amount }) => ({
        item,
        status: 'SUCCESS',
        count: num,
        unitPrice: Math.round(amount / num),
        amount,
        source: 'BILL',
      })),
    billList: [{ billId, billNo }],
    helpMedicList: [{ userId: colleagues[customerId % colleagues.length].id }],
    consultCondition: '体验后效果满意，当天购买疗程',
    imgs: [],
    formItems: [],
  })
}

export const addConsultations: DemoStep = salon => {
  for (const bill of salon.bills.values())
    if (bill.isNewMember === 'Y' && bill.purchaseList.length) addSuccessfulConsultation(salon, bill, 'FURTHER_VISIT')
}

/** Adds a recent consultation that didn't lead to a purchase. */
export function createConsultation(salon: Salon, customer: Customer, random: Random, now: EpochMs): Consultation {
  const createTs = midnight(now, -random.between(2, 6)) + 14 * hour
  const adviser = salon.staff.where(each => each.shopId === customer.shopId && each.no === customer.distributionUserNo)[0]
  const offered = servicesOf(customer.departmentNo)
  const wanted = random.pick(offered)
  const other = random.pick(offered.filter(each => each !== wanted))
  const nameOnly = ({ name }: { name: string }) => ({ item: [{ name }] })
  return salon.consultations.add({
    consultNo: createNumber(salon, createTs),
    createTs,
    createUser: { name: adviser.name },
    customerId: customer.id,
    shopId: customer.shopId!,
    consult: { userId: adviser.id, userName: adviser.name },
    arriveStoreType: customer.stage === 'TRIAL' ? 'FIRST_VISIT' : 'FURTHER_VISIT',
    propertyList: [
      {
        ...nameOnly(wanted),
        status: 'FAILED',
        count: 10,
        unitPrice: wanted.price,
        amount: wanted.price * 10,
        isUnLimitTimes: 'N',
      },
    ],
    intentionPropertyList: [nameOnly(wanted)],
    recommendedPropertyList: [nameOnly(other)],
    latentPropertyList: [],
    consultCondition: random.pick(conditions),
    imgs: [],
    nextFllowTime: createTs + 7 * day,
    formItems: [{ id: 1, type: 'TEXT', title: '顾客的顾虑', content: [random.pick(conditions)] }],
  })
}
