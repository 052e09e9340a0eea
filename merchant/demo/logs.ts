import type { EpochMs, Id } from '@/core/wire'
import { allVisits, findLogWriter, findVisits } from '../service-logs/visits'
import { logTemplates } from './config/log-templates'
import type { Bill, LogItem, ServiceLog, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { hour, midnight, minute } from '../salon/time'
import type { Random } from './random'
import type { DemoStep } from './step'

const impressions: Record<string, string[]> = {
  FACE: [
    '护理后皮肤水润，顾客满意。',
    '今天有轻微泛红，已做舒缓处理。',
    'T区出油比上次少，两颊还是偏干，重点做了补水。',
    '顾客反馈今天力度刚好。',
  ],
  BODY: [
    '肩颈较紧，已加强放松，建议一周后再来。',
    '腰背酸痛有缓解，提醒多起身活动。',
    '腿部有些水肿，做完轻松很多。',
    '顾客反馈今天力度刚好。',
  ],
}

const remarks = ['记录很详细，下次记得附上护理后的照片', '下次到店前先电话确认皮肤状态']

/** Returns a function that writes the service log of a visit. The date of the log is half an hour after the visit. */
export function createLogWriter(salon: Salon, random: Random, now: EpochMs) {
  function createAnswer({ type, options = [] }: LogItem, templateCode: string) {
    if (type === 'text') return random.pick(impressions[templateCode] ?? impressions.FACE)
    if (type === 'radio') return String(random.pick<unknown>(options))
    return type === 'checkbox' ? JSON.stringify([random.pick<unknown>(options)]) : ''
  }

  return function writeLog(bill: Bill, fields: Partial<ServiceLog> = {}) {
    const { userId } = findLogWriter(bill)!
    const { id, name, departmentNo } = salon.staff.get(userId)!
    const template = logTemplates.find(each => each.code === (fields.logTplCode ?? departmentNo))!
    return salon.logs.add({
      logTplCode: template.code,
      logTplName: template.title,
      content: template.content.map(item => ({ ...item, value: createAnswer(item, template.code) })),
      isVisible: 'N',
      isTop: 'N',
      status: 'NORMAL',
      customerId: bill.customerId,
      customerShopId: salon.customers.get(bill.customerId)!.shopId!,
      userId,
      consumeTime: bill.submitTime,
      billId: bill.id,
      billNo: bill.no,
      createUser: { id, name },
      createTs: Math.min(bill.settledTime! + hour / 2, now),
      ...fields,
    })
  }
}

/** Adds an annotation to a service log, with the sample text at `index`. */
function addAnnotation(
  { annotations }: Salon,
  { id: logId, customerShopId: shopId, createTs }: ServiceLog,
  { id, name }: Staff,
  index: number,
) {
  const [content, imgs] = [remarks[index], index ? [] : ['site/picture.png']]
  annotations.add({ logId, shopId, content, imgs, status: 'NORMAL', createUser: { id, name }, createTs: createTs + minute, readBy: [] })
}

/** Adds what managers did in the last week: in each shop they annotated two logs and reminded an employee of a missing log. */
export function addAnnotations(salon: Salon, now: EpochMs) {
  for (const { id: shopId } of salon.shops) {
    const [owner, adviser] = salon.staff.where(each => each.shopId === shopId)
    const covers = (userId: Id) => salon.staff.get(userId)?.shopId === shopId && userId !== adviser.id
    const visits = findVisits(salon, { from: midnight(now, -6), until: now, covers })
    const written = visits.flatMap(({ log }) => log ?? [])
    for (const [index, author] of [owner, adviser].entries()) {
      if (written[index]) addAnnotation(salon, written[index], author, index)
    }
    const [missing] = visits.filter(({ log, bill }) => !log && bill.submitTime < midnight(now))
    if (missing) salon.remindedOf.add(missing.bill.id)
  }
}

const numbers: Record<string, string> = {
  水分值: '42',
  油脂值: '28',
  弹性值: '63',
  色素值: '17',
  '护理时长（分钟）': '60',
  '室温（℃）': '26',
}

const texts: Record<string, string> = {
  使用产品: '玻尿酸精华 3ml',
  护理过程与反馈: '护理后皮肤水润，顾客满意。',
  推荐项目或产品: '补水护理疗程',
  给同事的提醒: '对精油过敏，请使用无香产品',
}

/** Answers a question of the log template that has questions of every type. */
function answerShowcase(item: LogItem, at: EpochMs): LogItem {
  const { type, title, format, options = [] } = item
  const date = new Date(midnight(at, 14)).toLocaleDateString('sv')
  const answers: Record<LogItem['type'], unknown> = {
    radio: options[0],
    checkbox: options.slice(0, 2),
    number: numbers[title],
    text: texts[title],
    date: format === 'time' ? `${date} 18:30:00` : date.replaceAll('-', '/') + (format === 'day' ? '' : ' 14:00'),
    img: ['site/picture.png', 'site/customers/1.png'],
    SIGN: ['site/signature.svg'],
    RADIO_IMG: ['SENSITIVE'],
    CHECKBOX_IMG: ['MUSIC', 'QUIET'],
    EXAMPLE_IMG: options,
    TEXT_INPUT: [
      { id: 1, name: '玻尿酸精华' },
      { id: 3, name: '2' },
    ],
  }
  const answer = answers[type]
  return { ...item, value: typeof answer === 'string' ? answer : JSON.stringify(answer) }
}

/**
 * Writes the service logs of two demo customers. One has logs with every type of answer, a pinned and a hidden log, and no log of
 * the last visit yet. The other has several pages of logs.
 */
export const addShowcaseLogs: DemoStep = (salon, random, now) => {
  const writeLog = createLogWriter(salon, random, now)
  const billsOfVisits = (mobile: string) => {
    const [{ id }] = salon.customers.where(customer => customer.mobile === mobile)
    return findVisits(salon, { ...allVisits, covers: (_, customerId) => customerId === id }).map(({ bill }) => bill)
  }
  const [missing, ...bills] = billsOfVisits('13900000011')
  salon.remindedOf.add(missing.id)
  const logs = bills.map((bill, index) => {
    if (index > 1) return writeLog(bill, { isVisible: index === 3 ? 'Y' : 'N', isTop: index === 5 ? 'Y' : 'N' })
    const content = logTemplates.at(-1)!.content.map(item => answerShowcase(item, bill.submitTime))
    return writeLog(bill, { logTplCode: 'COURSE', content })
  })
  const [owner, adviser] = salon.staff.where(each => each.shopId === salon.shops[0].id)
  for (const [index, author] of [owner, adviser].entries()) addAnnotation(salon, logs[0], author, index)
  for (const bill of billsOfVisits('13900000013').slice(0, 60)) writeLog(bill)
}
