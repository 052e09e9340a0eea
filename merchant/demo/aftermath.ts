import type { AssessmentEntry } from '@/core/records/assessment'
import { writerOf } from '../logbook/visits'
import type { Bill } from '../salon/records'
import { day, hour, midnight } from '../salon/time'
import { createLogWriter, lookThroughLogs } from './logs'
import type { DemoStep } from './step'
import { createToDos } from './to-dos'

/** What follows the visits: logs by beauticians, and in the last weeks ratings by customers and calls the day after. */
export const addLogsAndReviews: DemoStep = (salon, random, now) => {
  const { notice, remind } = createToDos(salon, random, now)
  const today = midnight(now)
  const writeLog = createLogWriter(salon, random, now)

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
    if (!writerOf(bill)) continue
    random.restart(bill.id)
    if (random.chance(0.6)) writeLog(bill)
    if (bill.submitTime < today - 60 * day) continue
    if (random.chance(0.08) && bill.submitTime < today) rate(bill)
    if (random.chance(0.3) && bill.submitTime > today - 4 * day) {
      remind(salon.customers.get(bill.customerId)!, 'REVISIT', midnight(bill.submitTime, 1))
    }
  }
  lookThroughLogs(salon, now)
}
