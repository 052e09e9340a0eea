/*
 * Turns salon data into consultation records of two kinds: one derived from a bill that already
 * contains the purchase, the other ending in a concern instead of a sale. The demo step walks
 * through the stored bills and passes suitable ones to the first kind, so the bills must exist
 * before it runs. The second kind is created on request for one customer, with random services and
 * a random concern. Both number their records by the current size of the consultations table and
 * share the same wording for the condition text.
 */
import type { EpochMs } from '@/core/wire'
import { servicesOf } from '../config/catalogue'
import type { Bill, Consultation, Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { firstOf } from '../salon/table'
import { day, dayStamp, hour, midnight } from '../salon/time'
import type { Random } from './random'
import type { DemoStep } from './step'

/** What customers say before they choose a service, by the service's name. */
const complaints: Record<string, string> = {
  深层补水护理: '换季皮肤干，上妆卡粉',
  玻尿酸焕颜护理: '脸上干纹明显，气色不好',
  敏感肌舒缓修护: '换季脸上容易泛红发痒',
  小气泡清洁: 'T区出油，黑头多',
  紧致提拉护理: '觉得脸部轮廓松了',
  眼周淡纹护理: '常熬夜，眼下细纹明显',
  注氧亮肤护理: '肤色暗沉，想提亮',
  肩颈舒缓: '长期伏案，肩颈僵硬',
  全身精油SPA: '工作压力大，睡眠不好',
  背部刮痧排浊: '后背发沉，容易疲劳',
  腹部塑形护理: '久坐，小腹松弛',
  腿部淋巴引流: '每天久站，小腿水肿',
  产后骨盆修复: '产后腰酸，想尽快恢复',
  光子嫩肤: '脸上有晒斑和痘印',
  射频紧肤: '下颌线松弛，想做紧致',
  冰点脱毛: '自己刮毛后皮肤粗糙',
  艾灸暖宫: '手脚冰凉，怕冷',
  '头皮养护（头疗）': '头皮油，最近掉发多',
  足部药浴: '脚冷，晚上睡不踏实',
  经络疏通: '久坐，腰背酸痛',
}
/**
 * Chosen by bill id modulo the list's length, so bill 7 gets index 1. No random number is drawn
 * for it.
 */
const successes = ['体验后满意，当天购买', '讲解方案后认可，当天购买', '试做后看到效果，决定长期做']
const concerns = ['预算有限，想先体验一次', '想和家人商量后再决定', '平时工作忙，担心没时间按时来', '还想再比较一下其他门店']

const describe = (item: string, result: string) => `${complaints[item] ?? '想长期保养'}，${result}`

/**
 * The counter is the size of the whole table, not of the day: with 11 consultations stored, the
 * next number ends in 012, whatever its date. It must be calculated before the record is added.
 */
const createNumber = ({ consultations }: Salon, at: EpochMs) => `ZX${dayStamp(at)}${String(consultations.size + 1).padStart(3, '0')}`

export function addSuccessfulConsultation(salon: Salon, bill: Bill, arriveStoreType: Consultation['arriveStoreType']) {
  const { id: billId, no: billNo, submitTime, customerId, shopId, purchaseList } = bill
  const sold = firstOf(purchaseList)
  const { userId, userName } = sold.billExtList[0]!.billUserList[0]!
  // At least one employee must match, because the customer id modulo the list's length selects the
  // helper below: customer 10 with 4 colleagues gets index 2, while an empty list has no valid
  // index.
  const colleagues = salon.staff.where(each => each.shopId === shopId && each.isReservation === 'Y')
  // Purchase lines without an amount are left out. The unit price is rounded, so 1000 for 3
  // sessions gives 333, while the amount keeps the exact total.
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
    helpMedicList: [{ userId: colleagues[customerId % colleagues.length]!.id }],
    consultCondition: describe(sold.item[0]!.name, successes[billId % successes.length]!),
    imgs: [],
    formItems: [],
  })
}

export const addConsultations: DemoStep = salon => {
  // The purchase check has to come first, as the function reads the seller and the service from
  // the first purchase line.
  for (const bill of salon.bills.values())
    if (bill.isNewMember === 'Y' && bill.purchaseList.length) addSuccessfulConsultation(salon, bill, 'FURTHER_VISIT')
}

/** Adds a consultation of the last days that didn't lead to a purchase, and returns it. */
export function createConsultation(salon: Salon, customer: Customer, random: Random, now: EpochMs): Consultation {
  const createTs = midnight(now, -random.between(2, 6)) + 14 * hour
  const adviser = firstOf(salon.staff.where(each => each.shopId === customer.shopId && each.no === customer.distributionUserNo))
  const offered = servicesOf(customer.departmentNo)
  const wanted = random.pick(offered)
  // Leaving out the wanted service keeps the recommendation different from it, which requires a
  // department with at least two services.
  const other = random.pick(offered.filter(each => each !== wanted))
  const concern = random.pick(concerns)
  const nameOnly = ({ name }: { name: string }) => ({ item: [{ name }] })
  // The offer is for ten sessions, so a price of 30000 gives an amount of 300000. The follow-up is
  // a week after a consultation that took place 2 to 6 days ago, and so falls 1 to 5 days ahead.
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
    consultCondition: describe(wanted.name, concern),
    imgs: [],
    nextFllowTime: createTs + 7 * day,
    formItems: [{ id: 1, type: 'TEXT', title: '顾客的顾虑', content: [concern] }],
  })
}
