import type { EpochMs } from '@/core/wire'
import { logTemplates } from './catalogue'
import type { Random } from './random'
import type { Bill, LogItem } from './records'
import type { Salon } from './salon'
import { day, hour, midnight } from './time'
import type { ToDos } from './to-dos'

const impressions = [
  '护理后皮肤水润，顾客满意。',
  '肩颈较紧，已加强放松，建议一周后再来。',
  '今天有轻微泛红，已做舒缓处理。',
  '顾客喜欢今天的力度。',
]

/** What follows the visits of the last weeks: logs by beauticians, ratings by customers, calls the day after. */
export function addAftermath(salon: Salon, { notice, remind }: ToDos, random: Random, now: EpochMs) {
  const today = midnight(now)

  function answer({ type, options = [] }: LogItem) {
    if (type === 'text') return random.pick(impressions)
    if (type === 'radio') return String(random.pick(options))
    return type === 'checkbox' ? JSON.stringify([random.pick(options)]) : ''
  }

  function writeLog(bill: Bill) {
    const [{ userId }] = bill.consumeList[0].billUserList
    const { id, name, shopId, departmentNo } = salon.staff.get(userId)!
    const template = logTemplates.find(each => each.code === departmentNo)!
    salon.logs.add({
      logTplCode: template.code,
      logTplName: template.title,
      content: template.content.map(item => ({ ...item, value: answer(item) })),
      isVisible: 'N',
      isTop: 'N',
      status: 'NORMAL',
      customerId: bill.customerId,
      customerShopId: bill.shopId,
      consumeTime: bill.submitTime,
      billId: bill.id,
      billNo: bill.no,
      createUser: { id, name, shopId },
      createTs: Math.min(bill.settledTime! + hour / 2, now),
    })
  }

  function rate(bill: Bill) {
    const score = random.pick([500, 500, 500, 450, 400, 250])
    const isBad = score < 300
    const assessment = salon.assessments.add({
      billId: bill.id,
      customerId: bill.customerId,
      shopId: bill.shopId,
      assessmentTime: bill.settledTime! + 2 * hour,
      assessmentDetail: [
        { code: 'TOTAL', title: '整体评价', type: 'score', value: score, isTotal: 'Y' },
        { code: 'WORDS', title: '想说的话', type: 'text', value: isBad ? '等了很久才开始' : '手法很好，环境安静' },
      ],
    })
    if (!isBad) return
    const { id, billId, assessmentTime, assessmentDetail } = assessment
    const customer = salon.customers.get(bill.customerId)!
    const event = notice(customer, 'ASSESSMENT', assessmentTime, { ext: { billId, assessmentTime, assessmentDetail } })
    assessment.eventId = event.id
    remind(customer, 'ASSESSMENT', midnight(assessmentTime), { eventId: event.id, assessmentId: id })
  }

  for (const bill of salon.bills.values()) {
    if (!bill.consumeList.length || !bill.settledTime || bill.submitTime < today - 60 * day) continue
    random.restart(bill.id)
    if (random.chance(0.6)) writeLog(bill)
    if (random.chance(0.08) && bill.submitTime < today) rate(bill)
    if (random.chance(0.3) && bill.submitTime > today - 4 * day) {
      remind(salon.customers.get(bill.customerId)!, 'REVISIT', midnight(bill.submitTime, 1))
    }
  }
}
