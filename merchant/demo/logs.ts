import type { EpochMs, Id } from '@/core/wire'
import { everything, visitsIn, writerOf } from '../logbook/visits'
import { logTemplates } from '../salon/config/log-templates'
import type { Bill, LogItem, ServiceLog, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { hour, midnight, minute } from '../salon/time'
import type { Random } from './random'
import type { DemoStep } from './step'

const impressions = [
  '护理后皮肤水润，顾客满意。',
  '肩颈较紧，已加强放松，建议一周后再来。',
  '今天有轻微泛红，已做舒缓处理。',
  '顾客喜欢今天的力度。',
]

const remarks = ['记录得很细，下次也像这样补上护理后的照片', '下次到店前先电话确认皮肤状态']

/** Writes about visits as the beauticians do, half an hour after each. */
export function createLogWriter(salon: Salon, random: Random, now: EpochMs) {
  function answer({ type, options = [] }: LogItem) {
    if (type === 'text') return random.pick(impressions)
    if (type === 'radio') return String(random.pick<unknown>(options))
    return type === 'checkbox' ? JSON.stringify([random.pick<unknown>(options)]) : ''
  }

  return function write(bill: Bill, more: Partial<ServiceLog> = {}) {
    const { userId } = writerOf(bill)!
    const { id, name, departmentNo } = salon.staff.get(userId)!
    const template = logTemplates.find(each => each.code === (more.logTplCode ?? departmentNo))!
    return salon.logs.add({
      logTplCode: template.code,
      logTplName: template.title,
      content: template.content.map(item => ({ ...item, value: answer(item) })),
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
      ...more,
    })
  }
}

function annotate({ annotations }: Salon, { id: logId, customerShopId: shopId, createTs }: ServiceLog, { id, name }: Staff, place: number) {
  const [content, imgs] = [remarks[place], place ? [] : ['site/picture.png']]
  annotations.add({ logId, shopId, content, imgs, status: 'NORMAL', createUser: { id, name }, createTs: createTs + minute, readBy: [] })
}

/** What managers have done about the last days' logs: two of each shop have a remark, and who forgot one has been reminded. */
export function lookThroughLogs(salon: Salon, now: EpochMs) {
  for (const { id: shopId } of salon.shops) {
    const [owner, adviser] = salon.staff.where(each => each.shopId === shopId)
    const covers = (userId: Id) => salon.staff.get(userId)?.shopId === shopId && userId !== adviser.id
    const visits = visitsIn(salon, { from: midnight(now, -6), until: now, covers })
    const written = visits.flatMap(({ log }) => log ?? [])
    for (const [place, who] of [owner, adviser].entries()) {
      if (written[place]) annotate(salon, written[place], who, place)
    }
    const [forgotten] = visits.filter(({ log, bill }) => !log && bill.submitTime < midnight(now))
    if (forgotten) salon.remindedOf.add(forgotten.bill.id)
  }
}

/** One answer of every kind. */
function answerAll(item: LogItem, at: EpochMs): LogItem {
  const { type, format, options = [] } = item
  const date = new Date(midnight(at, 14)).toLocaleDateString('sv')
  const answers: Record<LogItem['type'], unknown> = {
    radio: options[0],
    checkbox: options.slice(0, 2),
    number: '42.5',
    text: impressions[0],
    date: format === 'time' ? `${date} 18:30:00` : date.replaceAll('-', '/') + (format === 'day' ? '' : ' 14:00'),
    img: ['site/picture.png', 'site/customers/1.png'],
    SIGN: ['site/signature.svg'],
    RADIO_IMG: ['SENSITIVE'],
    CHECKBOX_IMG: ['MUSIC', 'QUIET'],
    EXAMPLE_IMG: options,
    TEXT_INPUT: [{ id: 1, name: '玻尿酸精华' }, { id: 3, name: '2' }],
  }
  const answer = answers[type]
  return { ...item, value: typeof answer === 'string' ? answer : JSON.stringify(answer) }
}

/**
 * The logs of two customers worth opening: one has a log of every kind, a pinned and a hidden one, and her last visit is still to
 * be written about; the other has more than a page of them.
 */
export const addShowcaseLogs: DemoStep = (salon, random, now) => {
  const write = createLogWriter(salon, random, now)
  const visitsOf = (mobile: string) => {
    const [{ id }] = salon.customers.where(customer => customer.mobile === mobile)
    return visitsIn(salon, { ...everything, covers: (_, customerId) => customerId === id }).map(({ bill }) => bill)
  }
  const [missing, ...bills] = visitsOf('13900000011')
  salon.remindedOf.add(missing.id)
  const logs = bills.map((bill, place) => {
    if (place > 1) return write(bill, { isVisible: place === 3 ? 'Y' : 'N', isTop: place === 5 ? 'Y' : 'N' })
    const content = logTemplates.at(-1)!.content.map(item => answerAll(item, bill.submitTime))
    return write(bill, { logTplCode: 'COURSE', content })
  })
  const [owner, adviser] = salon.staff.where(each => each.shopId === salon.shops[0].id)
  for (const [place, who] of [owner, adviser].entries()) annotate(salon, logs[0], who, place)
  for (const bill of visitsOf('13900000013').slice(0, 60)) write(bill)
}
