import type { EpochMs } from '@/core/wire'
import { coupons } from './catalogue'
import { danger } from './models'
import type { Random } from './random'
import type { Customer } from './records'
import type { Salon } from './salon'
import { day, midnight, monthAndDay } from './time'
import type { ToDos } from './to-dos'

const longAbsence = 60
const veryLongAbsence = 90

/** What the system notices about customers by itself: who stays away, has a birthday, runs out of what she bought. */
export function noticeCustomers(salon: Salon, { notice, remind }: ToDos, random: Random, now: EpochMs) {
  const today = midnight(now)
  const soon = (days: number) => midnight(now, random.between(0, days))
  const comingDays = Array.from({ length: 7 }, (_, days) => monthAndDay(midnight(now, days)))
  const cards = new Map(salon.cards.toJSON().map(card => [card.customerId, card]))
  const courses = salon.propertys.groupBy(course => course.customerId)

  function noticeAbsence(customer: Customer) {
    const { lastServiceTime, lastServiceBillId } = customer
    const days = lastServiceTime ? Math.floor((today - lastServiceTime) / day) : 0
    if (days <= longAbsence) return
    const event = notice(customer, 'SERVICE', midnight(lastServiceTime!, longAbsence), { lastServiceTime })
    const type = days > veryLongAbsence ? 'SERVICE_DANGER' : 'SERVICE_WARN'
    const due = midnight(now, random.between(-3, 3))
    remind(customer, type, due, { eventId: event.id, lastServiceBillId, ext: { days } })
  }

  function noticeBirthday(customer: Customer) {
    const { birthType, birthYear, birthDay: date = '' } = customer
    const days = comingDays.indexOf(date)
    if (birthType === 'L' || days < 0) return
    const birthDay = new Date(`${birthYear}/${date.replace('-', '/')}`).getTime()
    const event = notice(customer, 'BIRTH', today - day, { birthDay })
    remind(customer, 'BIRTH', midnight(now, days), { eventId: event.id })
  }

  function noticeRights(customer: Customer) {
    const left = (courses.get(customer.id) ?? []).filter(course => course.times > 0 && course.invalidTime! > now)
    const propertyTimes = left.reduce((sum, course) => sum + course.times, 0)
    const cardBalance = cards.get(customer.id)?.balance ?? 0
    if (customer.stage === 'DANGER' && cardBalance < danger.ltBalance && propertyTimes < 2) {
      const event = notice(customer, 'RIGHTS', today, { cardBalance, propertyTimes })
      const ext = { customerAmount: cardBalance, customerPropertyTimes: propertyTimes }
      remind(customer, 'RIGHTS', soon(3), { eventId: event.id, ext })
    }

    const ending = left.filter(course => course.invalidTime! < now + 30 * day)
    if (!ending.length) return
    const ext = { rightsInvalidTime: ending[0].invalidTime, propertys: ending }
    remind(customer, 'RIGHTS_REMIND', soon(5), { eventId: notice(customer, 'RIGHTS_REMIND', today, { ext }).id, ext })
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
    if (!customer.users.length) continue
    random.restart(customer.id)
    noticeAbsence(customer)
    noticeBirthday(customer)
    noticeRights(customer)
    if (random.chance(0.05)) {
      remind(customer, random.pick(['CALL', 'GREETING']), midnight(now, random.between(-6, 6)))
    }
    if (random.chance(0.2)) giveCoupon(customer)
  }
}
