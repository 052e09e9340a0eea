import type { ReviewAnswer } from '@/core/records/review'
import type { EpochMs } from '@/core/wire'
import { servicesOf } from '../config/catalogue'
import { face } from '../config/organisation'
import { complaints, praise } from './texts/opinions'
import { firstOf } from '../salon/table'
import { allVisits, findLogWriter, findVisits } from '../service-logs/visits'
import type { Review, Bill } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day, hour, midnight } from '../salon/time'
import { eventRules } from '../follow-ups/event-rules'
import { addAnnotations, createLogWriter, photos } from './logs'
import type { Random } from './random'
import type { DemoStep } from './step'
import { createToDos } from './to-dos'

const faceServices = new Set(servicesOf(face).map(({ id }) => id))

const textsAbout = ({ consumeList }: Bill, { any, face, body }: typeof praise) => [
  ...any,
  ...(faceServices.has(consumeList[0]!.item[0]!.id) ? face : body),
]

interface Opinion {
  score: number
  text: string
  /** Whether the review has a grade (good, medium, bad) instead of a score, as in older versions of the mini program. */
  isGrade?: boolean
}

function createOverallRating({ score, isGrade }: Opinion): ReviewAnswer {
  const entry = { code: 'TOTAL', title: '整体评价', isTotal: 'Y' } as const
  if (!isGrade) return { ...entry, type: 'score', value: score }
  const value = score < 300 ? 'BAD' : score < 450 ? 'MEDIUM' : 'GOOD'
  return { ...entry, type: 'comment', value, txtMap: ['满意', '一般', '不满意'], iconTheme: 1 }
}

/**
 * Adds a customer's review of a visit. A bad review also creates an event and a to-do for the adviser, which may already be finished at
 * `now`.
 */
export function addReview(salon: Salon, bill: Bill, opinion: Opinion, at: EpochMs, random: Random, now: EpochMs): Review {
  const { addEvent, addToDo } = createToDos(salon, random, now)
  const { score, text } = opinion
  const isBad = score <= eventRules.badScore
  const assessment = salon.assessments.add({
    billId: bill.id,
    customerId: bill.customerId,
    shopId: bill.shopId,
    assessmentTime: at,
    assessmentDetail: [
      createOverallRating(opinion),
      { code: 'SKILL', title: '手法', type: 'score', value: isBad ? 350 : 500 },
      { code: 'WORDS', title: '想说的话', type: 'text', value: text },
      { code: 'PHOTOS', title: '照片', type: 'img', value: complaints.face.includes(text) ? [photos.before] : [] },
    ],
  })
  if (!isBad) return assessment
  const customer = salon.customers.get(bill.customerId)!
  const event = addEvent(customer, 'ASSESSMENT', at, {})
  assessment.eventId = event.id
  addToDo(customer, 'ASSESSMENT', midnight(at), { eventId: event.id, assessmentId: assessment.id })
  return assessment
}

export const addLogsAndReviews: DemoStep = (salon, random, now) => {
  const today = midnight(now)
  const writeLog = createLogWriter(salon, random, now)
  const { addToDo } = createToDos(salon, random, now)

  for (const bill of salon.bills.values()) {
    const writer = findLogWriter(bill)
    if (!writer) continue
    random.restart(bill.id)
    // In the demo data, logs are only missing for visits to the employee's own shop. Employees who help in another shop always write them.
    const isCrossShop = writer.userShopId !== bill.shopId
    if (random.chance(bill.submitTime < today - 3 * day ? 0.85 : 0.6) || isCrossShop) writeLog(bill)
    if (bill.submitTime < today - 60 * day) continue
    if (random.chance(0.08) && bill.submitTime < today) {
      const score = random.pick([500, 500, 500, 500, 500, 450, 450, 400, 250])
      const isGrade = !random.chance(0.8) && bill.submitTime < today - 30 * day
      const text = random.pick(textsAbout(bill, score <= eventRules.badScore ? complaints : praise))
      addReview(salon, bill, { score, text, isGrade }, Math.min(bill.settledTime! + 2 * hour, now), random, now)
    }
    if (random.chance(0.3) && bill.submitTime > today - 4 * day) {
      addToDo(salon.customers.get(bill.customerId)!, 'REVISIT', midnight(bill.submitTime, 1))
    }
  }
  addAnnotations(salon, now)
}

/** Adds a review of the latest visit of the customer with the most complete data. */
export const addShowcaseReview: DemoStep = (salon, random, now) => {
  const { id } = firstOf(salon.customers.where(({ mobile }) => mobile === '13900000011'))
  const { bill } = firstOf(findVisits(salon, { ...allVisits, covers: (_, customerId) => customerId === id }))
  const opinion = { score: 400, text: '手法很好，就是到店后等了二十多分钟才开始做' }
  addReview(salon, bill, opinion, bill.settledTime! + 2 * hour, random, now)
}
