import type { EpochMs } from '@/core/wire'
import { coupons, logTemplates } from './catalogue'
import type { Random } from './random'
import type { Bill, Customer, CustomerAction, CustomerEvent, EventType, Staff } from './records'
import type { Salon } from './salon'
import { day, hour, midnight, monthAndDay } from './time'

const longAbsence = 60
const veryLongAbsence = 90

const feedbacks = ['顾客说最近出差，下周回来约时间', '已约好周末到店', '顾客反馈皮肤状态很好', '电话未接，已留言', '顾客想了解新项目']
const impressions = ['护理后皮肤水润，顾客满意。', '肩颈较紧，已加强放松，建议一周后再来。', '今天有轻微泛红，已做舒缓处理。', '顾客喜欢今天的力度。']

/** What the staff have to do about their customers, what the system noticed, and what was written about visits. */
export function followUp(salon: Salon, random: Random, now: EpochMs) {
  const today = midnight(now)
  const staffOf = new Map(salon.staff.toJSON().map(staff => [`${staff.shopId}-${staff.no}`, staff]))
  const cards = new Map(salon.cards.toJSON().map(card => [card.customerId, card]))
  const courses = salon.propertys.groupBy(course => course.customerId)
  const comingDays = Array.from({ length: 7 }, (_, days) => monthAndDay(midnight(now, days)))
  const adviserOf = (customer: Customer) => staffOf.get(`${customer.shopId}-${customer.distributionUserNo}`)
  const beauticianOf = (customer: Customer) => staffOf.get(`${customer.shopId}-${customer.distributionSubUserNo}`)

  function addAction(
    customer: Customer, type: string, actionTime: EpochMs, event?: CustomerEvent, more: Partial<CustomerAction> = {},
  ) {
    const author = adviserOf(customer)!
    const isDone = event ? event.eventStatus === 'FINISHED' : actionTime < today && random.chance(0.85)
    salon.actions.add({
      type,
      actionTime,
      actionStatus: isDone ? 'FINISHED' : 'UNFINISHED',
      remark: [],
      ...(isDone && {
        feedback: random.pick(feedbacks),
        finishTs: Math.min(actionTime, today) - 6 * hour,
        finishUser: author.name,
      }),
      createTs: Math.min(actionTime, now) - day,
      createUser: { id: author.id, name: author.name },
      customerId: customer.id,
      shopId: customer.shopId!,
      eventId: event?.id,
      isNewAction: isDone ? 'N' : 'Y',
      ...more,
    })
  }

  function raise(customer: Customer, eventType: EventType, createTs: EpochMs, facts: Partial<CustomerEvent>) {
    const author = adviserOf(customer)!
    const isDone = random.chance(0.3)
    const event = salon.events.add({
      eventType,
      eventStatus: isDone ? 'FINISHED' : 'UNFINISHED',
      status: 'NORMAL',
      shopId: customer.shopId!,
      customerId: customer.id,
      createTs,
      ...facts,
    })
    if (isDone) {
      salon.eventFlows.add({
        eventId: event.id,
        content: random.pick(feedbacks),
        imgs: [],
        status: 'NORMAL',
        createUser: { id: author.id, name: author.name },
        createTs: Math.min(createTs + 9 * hour, now),
      })
    }
    return event
  }

  function noticeCustomer(customer: Customer) {
    const last = customer.lastServiceTime
    const left = (courses.get(customer.id) ?? []).filter(course => course.times > 0)
    const times = left.reduce((sum, course) => sum + course.times, 0)
    const balance = cards.get(customer.id)?.balance ?? 0

    const daysAway = last ? Math.floor((today - last) / day) : 0
    if (daysAway > longAbsence) {
      const event = raise(customer, 'SERVICE', midnight(last!, longAbsence), { lastServiceTime: last })
      const type = daysAway > veryLongAbsence ? 'SERVICE_DANGER' : 'SERVICE_WARN'
      addAction(customer, type, midnight(now, random.between(-3, 3)), event, {
        lastServiceBillId: customer.lastServiceBillId,
        ext: { days: daysAway },
      })
    }

    const daysToBirthday = customer.birthType === 'S' ? comingDays.indexOf(customer.birthDay) : -1
    if (daysToBirthday >= 0) {
      const birthDay = new Date(`${customer.birthYear}/${customer.birthDay.replace('-', '/')}`).getTime()
      addAction(customer, 'BIRTH', midnight(now, daysToBirthday), raise(customer, 'BIRTH', today - day, { birthDay }))
    }

    if (customer.stage === 'MEMBER' && daysAway < longAbsence && balance < 50_000 && times < 2) {
      const event = raise(customer, 'RIGHTS', today, { cardBalance: balance, propertyTimes: times })
      addAction(customer, 'RIGHTS', midnight(now, random.between(0, 3)), event, {
        ext: { customerAmount: balance, customerPropertyTimes: times },
      })
    }

    const ending = left.filter(course => course.invalidTime! > now && course.invalidTime! < now + 30 * day)
    if (ending.length) {
      const ext = {
        rightsInvalidTime: ending[0].invalidTime,
        propertys: ending,
      }
      const event = raise(customer, 'RIGHTS_REMIND', today, { ext })
      addAction(customer, 'RIGHTS_REMIND', midnight(now, random.between(0, 5)), event, { ext })
    }
    if (random.chance(0.05)) addAction(customer, random.pick(['CALL', 'GREETING']), midnight(now, random.between(-6, 6)))
  }

  function writeLog(bill: Bill, customer: Customer, author: Staff) {
    const template = logTemplates.find(each => each.code === author.departmentNo)!
    const content = template.content.map(item => ({
      ...item,
      value: item.type === 'text' ? random.pick(impressions)
        : item.type === 'radio' ? String(random.pick(item.options!))
          : item.type === 'checkbox' ? JSON.stringify([random.pick(item.options!)]) : '',
    }))
    salon.logs.add({
      logTplCode: template.code,
      logTplName: template.title,
      content,
      isVisible: 'N',
      isTop: 'N',
      status: 'NORMAL',
      customerId: customer.id,
      customerShopId: customer.shopId!,
      consumeTime: bill.submitTime,
      billId: bill.id,
      billNo: bill.no,
      createUser: { id: author.id, name: author.name, shopId: author.shopId },
      createTs: Math.min(bill.settledTime! + hour / 2, now),
    })
  }

  function rate(bill: Bill, customer: Customer) {
    const score = random.pick([500, 500, 500, 450, 400, 250])
    const assessment = salon.assessments.add({
      billId: bill.id,
      customerId: customer.id,
      shopId: bill.shopId,
      assessmentTime: bill.settledTime! + 2 * hour,
      assessmentDetail: [
        { code: 'TOTAL', title: '整体评价', type: 'score', value: score, isTotal: 'Y' },
        { code: 'WORDS', title: '想说的话', type: 'text', value: score < 300 ? '等了很久才开始' : '手法很好，环境安静' },
      ],
    })
    if (score >= 300) return
    const event = raise(customer, 'ASSESSMENT', assessment.assessmentTime, {
      ext: { billId: bill.id, assessmentTime: assessment.assessmentTime, assessmentDetail: assessment.assessmentDetail },
    })
    assessment.eventId = event.id
    addAction(customer, 'ASSESSMENT', midnight(assessment.assessmentTime), event, { assessmentId: assessment.id })
  }

  function lookBackAt(bill: Bill) {
    const customer = salon.customers.get(bill.customerId)!
    const author = beauticianOf(customer)!
    random.restart(bill.id)
    if (random.chance(0.6)) writeLog(bill, customer, author)
    if (bill.submitTime < today && random.chance(0.08)) rate(bill, customer)
    if (bill.submitTime > today - 4 * day && random.chance(0.3)) addAction(customer, 'REVISIT', midnight(bill.submitTime, 1))
  }

  function giveCoupon(customer: Customer) {
    const coupon = random.pick(coupons)
    const from = midnight(now, -random.between(0, 40))
    salon.customerCoupons.add({
      customerId: customer.id,
      couponName: coupon.name,
      type: coupon.type,
      amount: coupon.amount ?? random.between(10, 88) * 100,
      status: random.chance(0.3) ? 'USED' : 'UN_USE',
      createTs: from,
      invalidStartTime: from,
      invalidEndTime: from + coupon.validDays! * day,
      couponRule: coupon,
    })
  }

  for (const customer of salon.customers.values()) {
    if (!adviserOf(customer)) continue
    random.restart(customer.id)
    noticeCustomer(customer)
    if (random.chance(0.2)) giveCoupon(customer)
  }
  for (const bill of salon.bills.values()) {
    if (bill.type === 'CONSUME' && bill.settledTime && bill.submitTime > today - 60 * day) lookBackAt(bill)
  }
}
