import type { EpochMs, Id } from '@/core/wire'
import { firstOf, take } from '../salon/table'
import { allVisits, findLogWriter, findVisits } from '../service-logs/visits'
import { logTemplates } from '../config/log-templates'
import { logTexts } from './texts/log-texts'
import type { Bill, LogItem, ServiceLog, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { hour, midnight, minute } from '../salon/time'
import type { Random } from './random'
import type { DemoStep } from './step'

const remarks = ['记录很详细，护理后也拍一张照片，像这样', '下次到店前先电话确认皮肤状态']

export const photos = { before: 'site/photos/before.svg', after: 'site/photos/after.svg' }

/** Returns a date in the format of an answer in a service log, such as "2026/03/18". */
const formatDay = (time: EpochMs) => new Date(time).toLocaleDateString('sv').replaceAll('-', '/')

/**
 * Returns a function that adds the service log of a bill's visit with random answers, and returns the log. `fields` replace the usual
 * values.
 */
export function createLogWriter(salon: Salon, random: Random, now: EpochMs) {
  function createAnswer({ type, options = [] }: LogItem, { consumeList, submitTime, customerId }: Bill) {
    const { focus, texts } = logTexts.get(consumeList[0]!.item[0]!.shortName) ?? logTexts.get('补水')!
    if (type === 'text') return random.pick(texts)
    if (type === 'radio') return String(random.pick<unknown>(options))
    if (type === 'date') return formatDay(midnight(submitTime, salon.customers.get(customerId)!.serviceCycle))
    return type === 'checkbox' ? JSON.stringify([options.includes(focus) ? focus : random.pick<unknown>(options)]) : ''
  }

  return function writeLog(bill: Bill, fields: Partial<ServiceLog> = {}) {
    const { userId } = findLogWriter(bill)!
    const { id, name, departmentNo } = salon.staff.get(userId)!
    const template = logTemplates.find(each => each.code === (fields.logTplCode ?? departmentNo))!
    return salon.logs.add({
      logTplCode: template.code,
      logTplName: template.title,
      content: template.content.map(item => ({ ...item, value: createAnswer(item, bill) })),
      isVisible: 'N',
      isTop: 'N',
      status: 'NORMAL',
      customerId: bill.customerId,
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

function addAnnotation({ annotations }: Salon, { id: logId, createTs }: ServiceLog, { id, name }: Staff, index: number) {
  const content = remarks[index]!
  const imgs = index ? [] : [photos.after]
  annotations.add({ logId, content, imgs, status: 'NORMAL', createUser: { id, name }, createTs: createTs + minute, readBy: [] })
}

/**
 * Adds annotations to service logs of the last week: in each shop, the owner annotates one log, and an adviser another. Also marks one
 * missing log in each shop as if the employee had been reminded to write it.
 */
export function addAnnotations(salon: Salon, now: EpochMs) {
  for (const { id: shopId } of salon.shops) {
    const [owner, adviser] = take(
      salon.staff.where(each => each.shopId === shopId),
      2,
    )
    const covers = (userId: Id) => salon.staff.get(userId)?.shopId === shopId && userId !== adviser.id
    const visits = findVisits(salon, { from: midnight(now, -6), until: now, covers })
    const written = visits.flatMap(({ log }) => log ?? [])
    for (const [index, author] of [owner, adviser].entries()) {
      const log = written[index]
      if (log) addAnnotation(salon, log, author, index)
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

/** Returns a question with a sample answer, for the demo log that has questions of every type. */
function answerShowcase(item: LogItem, at: EpochMs): LogItem {
  const { type, title, format, options = [] } = item
  const date = formatDay(midnight(at, 14))
  const answers: Record<LogItem['type'], unknown> = {
    radio: options[0],
    checkbox: options.slice(0, 2),
    number: numbers[title],
    text: texts[title],
    date: format === 'time' ? `${date.replaceAll('/', '-')} 18:30:00` : date + (format === 'day' ? '' : ' 14:00'),
    img: [title.includes('前') ? photos.before : photos.after],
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
 * Writes the service logs of the three demo customers. The first customer has logs with every type of answer, a pinned log, a hidden
 * log, and no log of the last visit yet. The third has several pages of logs.
 */
export const addShowcaseLogs: DemoStep = (salon, random, now) => {
  const writeLog = createLogWriter(salon, random, now)
  const billsOfVisits = (mobile: string) => {
    const { id } = firstOf(salon.customers.where(customer => customer.mobile === mobile))
    return findVisits(salon, { ...allVisits, covers: (_, customerId) => customerId === id }).map(({ bill }) => bill)
  }
  const [missing, ...bills] = billsOfVisits('13900000011')
  salon.remindedOf.add(missing!.id)
  const logs = bills.map((bill, index) => {
    if (index > 1) return writeLog(bill, { isVisible: index === 3 ? 'Y' : 'N', isTop: index === 5 ? 'Y' : 'N' })
    const content = logTemplates.at(-1)!.content.map(item => answerShowcase(item, bill.submitTime))
    return writeLog(bill, { logTplCode: 'COURSE', content })
  })
  const managers = take(
    salon.staff.where(each => each.shopId === salon.shops[0]!.id),
    2,
  )
  for (const [index, author] of managers.entries()) addAnnotation(salon, firstOf(logs), author, index)
  for (const bill of [...billsOfVisits('13900000012'), ...billsOfVisits('13900000013').slice(0, 60)]) writeLog(bill)
}
