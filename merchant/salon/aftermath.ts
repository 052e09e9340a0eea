import type { AssessmentEntry } from '@/core/records/assessment'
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
    if (type === 'radio') return String(random.pick<unknown>(options))
    return type === 'checkbox' ? JSON.stringify([random.pick<unknown>(options)]) : ''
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

  /** Most customers give stars; older versions of the mini program asked for one of three grades. */
  function overall(score: number): AssessmentEntry {
    const entry = { code: 'TOTAL', title: '整体评价', isTotal: 'Y' } as const
    if (random.chance(0.8)) return { ...entry, type: 'score', value: score }
    const value = score < 300 ? 'BAD' : score < 450 ? 'MEDIUM' : 'GOOD'
    return { ...entry, type: 'comment', value, txtMap: ['满意', '一般', '不满意'], iconTheme: 1 }
  }

  function rate(bill: Bill) {
    const score = random.pick([500, 500, 500, 450, 400, 250])
    const isBad = score < 300
    const assessment = salon.assessments.add({
      billId: bill.id,
      customerId: bill.customerId,
      shopId: bill.shopId,
      assessmentTime: Math.min(bill.settledTime! + 2 * hour, now),
      assessmentDetail: [
        overall(score),
        { code: 'SKILL', title: '手法', type: 'score', value: isBad ? 350 : 500 },
        { code: 'WORDS', title: '想说的话', type: 'text', value: isBad ? '等了很久才开始' : '手法很好，环境安静' },
        { code: 'PHOTOS', title: '照片', type: 'img', value: isBad ? ['site/picture.png'] : [] },
      ],
    })
    if (!isBad) return
    const customer = salon.customers.get(bill.customerId)!
    const event = notice(customer, 'ASSESSMENT', assessment.assessmentTime, {})
    assessment.eventId = event.id
    remind(customer, 'ASSESSMENT', midnight(assessment.assessmentTime), { eventId: event.id, assessmentId: assessment.id })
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
