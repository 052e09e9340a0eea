import type { EpochMs, Fen, Id } from '@/core/wire'
import { cardTypes, services } from './catalogue'
import { danger } from './models'
import type { Random } from './random'
import type { Bill, CustomerProperty, PurchaseLine, Reservation, Service, Staff } from './records'
import type { Salon } from './salon'
import { createTill, share, type Purse } from './till'
import { day, dayStamp, hour, midnight, minute } from './time'

const daysBack = 365
const daysAhead = 7
/** How long settled bookings stay in the book. */
const bookedDaysKept = 45
const opening = 10 * hour
const closing = 21 * hour

/** What the salon knows of a customer's ways; it isn't written in her file. */
interface Habit extends Purse {
  adviser: Staff
  beautician: Staff
  favourite: Service
  debt?: { course: CustomerProperty; sold: PurchaseLine; bill: Bill }
}

/** Every beautician works at a bed of her own. */
function assignBeds(salon: Salon) {
  return new Map(salon.shops.flatMap(shop => {
    const beds = salon.rooms.filter(room => room.shopId === shop.id).flatMap(room => room.beds.map(bed => ({ room, bed })))
    const beauticians = salon.staff.where(staff => staff.shopId === shop.id && staff.isReservation === 'Y')
    return beauticians.map((staff, index) => [staff, beds[index]] as const)
  }))
}

/**
 * Lives through the last year and the coming week, day by day: customers come when they are due, at a time when their
 * beautician is free, use up what they bought and buy again. What would lie in the future is a booking.
 */
export function liveThroughTheYear(salon: Salon, random: Random, now: EpochMs) {
  const till = createTill(salon, random)
  const due: Habit[][] = Array.from({ length: daysBack + daysAhead + 1 }, () => [])
  const today = midnight(now)
  const bedOf = assignBeds(salon)

  const expect = (habit: Habit, place: number) => due[place]?.push(habit)

  function expectFirstVisits() {
    const staffByNo = new Map(salon.staff.toJSON().map(staff => [`${staff.shopId}-${staff.no}`, staff]))
    for (const customer of salon.customers.values()) {
      const adviser = staffByNo.get(`${customer.shopId}-${customer.distributionUserNo}`)
      const beautician = staffByNo.get(`${customer.shopId}-${customer.distributionSubUserNo}`)
      random.restart(customer.id)
      if (!adviser || !beautician || random.chance(0.1)) continue
      const isBody = adviser.departmentNo === 'BODY'
      const favourite = random.pick(services.filter(each => (each.typeNo === 'BODY' || each.typeNo === 'WELL') === isBody))
      const isOld = customer.createTs < today - daysBack * day
      const habit: Habit = { customer, courses: [], adviser, beautician, favourite }
      if (isOld) {
        customer.stage = 'MEMBER'
        if (random.chance(0.35)) till.hadCard(habit)
      }
      const daysKnown = Math.round((today - customer.createTs) / day)
      expect(habit, isOld ? random.between(0, customer.serviceCycle) : daysBack - daysKnown + 1)
    }
  }

  function makeBill(habit: Habit, type: Bill['type'], at: EpochMs, settledTime: EpochMs | undefined, serial: number) {
    const { customer } = habit
    return salon.bills.add({
      no: `${dayStamp(at)}${String(serial).padStart(4, '0')}`,
      type,
      status: 'NORMAL',
      amount: 0,
      shopId: customer.shopId!,
      customerId: customer.id,
      departmentList: [customer.departmentNo],
      submitTime: at,
      settledTime,
      lastUpdateUser: { name: '收银台' },
      remark: [],
      billPaymentList: [],
      purchaseList: [],
      consumeList: [],
    })
  }

  function addSale(bill: Bill, sold: PurchaseLine) {
    bill.purchaseList.push(sold)
    bill.billPaymentList.push(...sold.billExtList[0].billPaymentList)
    bill.amount += sold.amount
  }

  /** One visit, from the course she opens or buys to the bill. */
  function serve(habit: Habit, start: EpochMs, end: EpochMs, serial: number): Bill {
    const { customer, favourite } = habit
    const seller = random.chance(0.6) ? share(habit.adviser, 'FIRST') : share(habit.beautician, 'SECOND')
    const isFirst = customer.stage === 'POTENTIAL'
    let course = habit.courses.find(each => each.times > 0 && each.invalidTime! > start)

    if (!course && !isFirst && random.chance(0.25)) {
      addSale(
        makeBill(habit, habit.card ? 'CARD_RECHARGE' : 'CARD_PURCHASE', start, start, serial + 5000),
        till.sellCard(habit, seller, start),
      )
    }
    const bill = makeBill(habit, 'CONSUME', start, end > now ? undefined : end, serial)
    if (habit.debt) {
      const { course: owing, sold, bill: old } = habit.debt
      old.billPaymentList.push(till.repay(owing, sold, start))
      habit.debt = undefined
    }
    if (!course) {
      const service = random.chance(0.7) ? favourite : random.pick(services)
      const sale = till.sellCourse(habit, service, seller, start, isFirst)
      course = sale.course
      course.recordBillId = bill.id
      addSale(bill, sale.sold)
      if (course.debt) habit.debt = { ...sale, bill }
      if (isFirst) bill.isNewCustomer = 'Y'
      else if (customer.stage === 'TRIAL') bill.isNewMember = 'Y'
      customer.stage = isFirst ? 'TRIAL' : 'MEMBER'
    }
    bill.consumeList.push(till.use(course, share(habit.beautician, 'SECOND'), start))
    if (random.chance(0.1)) addSale(bill, till.sellGoods(habit, seller, start))
    customer.lastServiceTime = start
    customer.lastServiceBillId = bill.id
    return bill
  }

  function book(habit: Habit, start: EpochMs, end: EpochMs, status: Reservation['status'], bill?: Bill) {
    const { customer, beautician, favourite } = habit
    const { room, bed } = bedOf.get(beautician)!
    const course = habit.courses.find(each => each.times > 0)
    salon.reservations.add({
      shopId: customer.shopId!,
      customerId: customer.id,
      startTime: start,
      endTime: end,
      userId: beautician.id,
      userNo: beautician.no,
      userName: beautician.name,
      roomId: room.id,
      roomNo: room.no,
      roomName: room.name,
      bedId: bed.id,
      bedNo: bed.no,
      bedName: bed.name,
      property: bill?.consumeList[0].item ?? (course
        ? course.property.map(item => ({ ...item, customerPropertyId: course.id, type: course.type }))
        : [{ id: favourite.id, no: favourite.no, name: favourite.name, shortName: favourite.shortName }]),
      remark: random.chance(0.1) ? random.pick(['想要安静的房间', '会晚到十分钟', '护理后要化妆']) : '',
      status,
      isOccupy: 'N',
      channel: 'APP',
      billId: bill?.id,
      createTs: Math.min(start - random.between(1, 5) * day, now - hour),
      createUser: { name: habit.adviser.name },
    })
  }

  function liveThroughDay(place: number) {
    const date = midnight(now, place - daysBack)
    const freeFrom = new Map<Staff, number>()
    // The further away a day is, the fewer have booked it.
    const booked = 1 - Math.max(0, place - daysBack) / (daysAhead + 2)

    for (const [index, habit] of due[place].entries()) {
      const { beautician, customer, favourite } = habit
      random.restart(customer.id, place)
      const from = (freeFrom.get(beautician) ?? opening) + random.pick([0, 30, 60, 120, 180]) * minute
      const until = from + favourite.minutes * minute
      const isFreeDay = (beautician.id + place) % 7 === 0
      if (isFreeDay || until > closing) {
        expect(habit, place + 1)
        continue
      }
      freeFrom.set(beautician, until)
      const start = date + from
      const end = date + until
      const isKept = start > today - bookedDaysKept * day
      if (start > now) {
        if (random.chance(booked)) book(habit, start, end, 'NORMAL')
      } else if (random.chance(0.04)) {
        if (isKept) book(habit, start, end, random.pick(['CANCEL', 'EXPIRED']))
        expect(habit, place + 1)
      } else {
        const bill = serve(habit, start, end, index + 1)
        if (isKept) book(habit, start, end, bill.settledTime ? 'SETTLED' : 'BILL', bill)
        const staysAway = random.chance(customer.stage === 'TRIAL' ? 0.4 : 0.02)
        if (!staysAway) expect(habit, place + Math.max(3, customer.serviceCycle + random.between(-3, 3)))
      }
    }
  }

  expectFirstVisits()
  for (let place = 0; place < due.length; place++) liveThroughDay(place)
  reviewFiles(salon)
}

/** What a year says of the customers: who is about to be lost, who is worth most, which card grants which grade. */
function reviewFiles(salon: Salon) {
  const spent = new Map<Id, Fen>()
  for (const { customerId, amount } of salon.bills.values()) spent.set(customerId, (spent.get(customerId) ?? 0) + amount)
  const cards = new Map(salon.cards.toJSON().map(card => [card.customerId, card]))
  const courses = salon.propertys.groupBy(course => course.customerId)
  for (const customer of salon.customers.values()) {
    const amount = spent.get(customer.id) ?? 0
    const card = cards.get(customer.id)
    const times = courses.get(customer.id)?.reduce((sum, course) => sum + course.times, 0) ?? 0
    if (customer.stage === 'MEMBER' && (card?.balance ?? 0) < danger.ltBalance && times < danger.ltTimes) customer.stage = 'DANGER'
    if (amount) customer.classifyCode = amount >= 2_000_000 ? 'VALUE_A' : amount >= 500_000 ? 'VALUE_B' : 'VALUE_C'
    customer.gradeNo = cardTypes.find(type => type.id === card?.cardTypeId)?.no
  }
}
