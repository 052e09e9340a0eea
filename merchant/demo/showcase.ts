/*
 * Builds three fixed demo customers and the records around them. `addShowcase` starts each one
 * with `createScript`, lets `addEverything` or `addLongHistory` play purchases and visits on it,
 * and then adds to-dos, consultations, contacts, coupons and events that refer to the result. The
 * order matters: a course must be bought before a visit can use it, consultations are attached to
 * bills that already exist, and the totals are updated last. Dates are counted in days back from
 * `now`, and amounts are in fen unless a helper multiplies them by `yuan`.
 */
import type { Fen } from '@/core/wire'
import { goods, packs, services } from '../config/catalogue'
import { createCustomerCoupon } from '../customers/coupons'
import { updateCustomerTotal } from '../customers/customer-totals'
import { setInvalid } from '../customers/invalid-customers'
import { eventRules } from '../follow-ups/event-rules'
import type { Customer, CustomerProperty, Item } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day, daysBetween, midnight } from '../salon/time'
import { addSuccessfulConsultation, createConsultation } from './consultations'
import { byCard, createScript, inMoney, owed, type ScriptedCustomer, type ScriptedSale } from './scripted-customer'
import type { DemoStep } from './step'
import { createToDos } from './to-dos'
import { subtractWorkingHours } from './working-hours'

const yuan = 100

/**
 * The name must exist in the catalogue. The `!` only satisfies the type check, so an unknown name
 * gives undefined instead of an error here.
 */
const findService = (shortName: string): Item => services.find(each => each.shortName === shortName)!
const findArticle = (no: string): Item => goods.find(each => each.no === no)!

/**
 * Turns a purchase into goods that the salon keeps for the customer. The units are counted in
 * `depositTimes` while `times` stays 0, so code that looks for courses with uses left passes over
 * them. `facts` comes last and can replace each of these values.
 */
const depositFields = (num: number, facts: Partial<CustomerProperty> = {}): Partial<CustomerProperty> => ({
  isDeposit: 'Y',
  times: 0,
  timesTotal: 0,
  depositTimes: num,
  balanceAmount: 0,
  ...facts,
})

/** Returns the sale of a course. `price` is in yuan. `keeps` contains special fields of the course that the customer gets. */
const courseSale = (shortName: string, num: number, price: Fen, keeps: Partial<CustomerProperty> = {}): ScriptedSale => ({
  item: findService(shortName),
  num,
  paid: [inMoney(price * yuan)],
  keeps,
})

/** Returns the sales of the courses in a package. `serial` tells this package from others of the same kind that the customer has bought. */
function createPackageSales(serial: string, pay: typeof inMoney): ScriptedSale[] {
  const { id: packageId, name: packageName } = packs[0]!
  const keeps = { packageId, packageName, packageSerial: serial }
  const parts: [string, number, Fen][] = [
    ['补水', 4, 1000],
    ['焕颜', 3, 1800],
    ['小气泡', 4, 1180],
  ]
  // Each course becomes a sale with its own payment, so `pay` runs once per course: 1,000, 1,800
  // and 1,180 yuan make 3,980 for the package. The shared `keeps` is what ties the courses
  // together again.
  return parts.map(([shortName, num, price]) => ({ item: findService(shortName), num, paid: [pay(price * yuan)], keeps }))
}

/**
 * Adds purchases and visits to a customer, so that the customer's page shows one of everything: a frozen course, a debt, a refund, an
 * expired card and so on.
 */
function addEverything({ at, correct, customer, addCard, buy, visit, cancelBill, repay }: ScriptedCustomer, { propertys }: Salon) {
  const courseOf = ({ lines }: ReturnType<typeof buy>, place = 0) => lines[place]!.course!
  /** Returns the field with which a course expires `daysAgo` days before today. Negative numbers are days in the future. */
  const until = (daysAgo: number) => ({ invalidTime: at(daysAgo) })

  const trial = courseOf(buy(330, { ...courseSale('补水', 1, 118, { type: 'TRIAL', ...until(270) }), itemType: 'TRIAL' }))
  visit(330, trial)
  const card = addCard(1, 320, { remark: ['生日当月双倍积分'] })
  const leg = courseOf(buy(310, courseSale('引流', 5, 1390, until(40))))
  const first = buy(300, ...createPackageSales('1', byCard))
  const masks = courseOf(buy(290, { item: findArticle('P101'), num: 6, paid: [byCard(957 * yuan)], keeps: depositFields(6) }))
  const tea = courseOf(buy(280, { item: findArticle('P108'), num: 2, paid: [inMoney(256 * yuan)], keeps: depositFields(2) }))
  visit(275, courseOf(first, 0), masks)
  visit(260, leg, tea)
  visit(240, courseOf(first, 0), masks)
  visit(225, leg, tea)
  for (const daysAgo of [205, 190, 170]) visit(daysAgo, courseOf(first, 2))
  visit(150, courseOf(first, 1))

  const neck = courseOf(buy(140, courseSale('肩颈', 10, 2020, until(-160))))
  visit(135, neck)
  visit(120, neck)
  // Bought 110 days ago and valid for another 190, the course lasts 300 days in total. The freeze
  // began 20 days ago and ends in 40, so the course is frozen on whatever day the demo starts.
  const tight = courseOf(
    buy(110, courseSale('射频', 6, 6530, { ...until(-190), isFreeze: 'Y', freezeStartTime: at(20), freezeEndTime: at(-40) })),
  )
  tight.remark = ['出国期间冻结，回国后联系顾客恢复；下次护理前请先确认皮肤状态，避免与光子嫩肤安排在同一周']
  buy(85, { item: findService('脱毛'), num: 10, paid: [inMoney(1990 * yuan)], keeps: { isUnLimitTimes: 'Y', ...until(-5) } })
  const second = buy(70, ...createPackageSales('2', inMoney))
  visit(70, courseOf(second, 0))

  // The customer exchanges a course for a more expensive one. The value of its remaining uses is a part of the payment.
  const rest = neck.balanceAmount
  // Only the difference is paid in money: if 1,600 yuan were left on the old course, the customer
  // would pay 3,330. `keeps` therefore sets the new course's price and balance to the full 4,930,
  // which its payment alone wouldn't give.
  const swap = buy(60, {
    item: findService('精油'),
    num: 10,
    paid: [inMoney(4930 * yuan - rest)],
    keeps: { ...until(-240), totalPrice: 4930 * yuan, balanceAmount: 4930 * yuan },
  })
  const { sold } = swap.lines[0]!
  // Adds the credit to the amount of the line, so that it shows the full price of the new course
  // and not just the money paid.
  Object.assign(sold, { swapType: 'IN', amount: sold.amount + rest })
  swap.bill.isSwap = 'Y'
  // The returned course goes in as a line with a negative amount. It offsets the credit in the
  // other line: with 1,600 yuan left, 4,930 - 1,600 gives the 3,330 that was paid.
  swap.bill.purchaseList.unshift({
    item: neck.property,
    num: neck.times,
    amount: -rest,
    swapType: 'OUT',
    customerPropertyId: neck.id,
    billExtList: [],
  })
  // Leaves the old course with its used part only: with 8 of 10 uses left, `timesTotal` becomes 2.
  // The new values are all calculated before any is assigned, so setting `times` to 0 doesn't
  // disturb them. This must follow the bill line above, which still needs the remaining uses.
  Object.assign(neck, { timesTotal: neck.timesTotal - neck.times, totalPrice: neck.totalPrice - rest, times: 0, balanceAmount: 0 })

  const lift = buy(
    45,
    { item: findService('提拉'), num: 10, paid: [inMoney(3780 * yuan), owed(2000 * yuan)], keeps: until(-255) },
    { item: findService('眼护'), num: 1, paid: [], itemType: 'BONUS', keeps: { type: 'BONUS', ...until(-15) } },
    { item: findArticle('P106'), num: 1, paid: [], itemType: 'GOODS_BONUS' },
  )
  // Joins the bill with the sold line and course of its first entry, because `repay` needs them
  // together. The two repayments below make 800 of the 2,000 yuan owed, so part of the debt stays
  // open.
  const debt = { ...lift, ...lift.lines[0]!, course: courseOf(lift) }
  visit(38, debt.course)
  repay(debt, 500 * yuan, at(38))
  repay(debt, 300 * yuan, at(17))
  cancelBill(buy(25, { item: findArticle('P104'), num: 1, paid: [byCard(188 * yuan)] }).bill)
  visit(17, courseOf(second, 1), debt.course)
  buy(15, courseSale('光子', 5, 4160, { validType: 'CONSUME', isValid: 'N', invalidMonths: 12 }))
  visit(4, courseOf(first, 0))

  // The balance and the correction below must name the same amount, or the card wouldn't match its
  // history.
  card.balance += 50 * yuan
  correct({ cardId: card.id, type: 'EDIT', at: at(12), balance: 50 * yuan })
  correct({ type: 'MALL_SERVICE', at: at(9), point: -30_000 })
  correct({ type: 'BONUS', at: at(3), point: 1250 })

  const deleted = addCard(0, 500, { status: 'DELETED', balance: 420 * yuan, bonus: 0 })
  correct({ cardId: deleted.id, type: 'DELETED', at: at(100) })
  addCard(0, 700, { balance: 86 * yuan, bonus: 0, invalidTime: at(30) })
  addCard(2, 600, {
    cardFrom: 'DVN',
    balance: 1280 * yuan,
    bonus: 100 * yuan,
    remark: '此卡由合作方系统管理，这里不能修改',
    gradeNo: 'C103',
  })

  /** Adds a course or goods that the customer got without a bill. `type` is the reason in the asset's change history. */
  function addFreeAsset(item: Item, type: string, daysAgo: number, times: number, facts: Partial<CustomerProperty>) {
    const { id: propertyId } = propertys.add({
      customerId: customer.id,
      type: 'PURCHASE',
      propertyName: item.name,
      property: [item],
      isMixed: 'N',
      isDeposit: 'N',
      isUnLimitTimes: 'N',
      times,
      timesTotal: times,
      totalPrice: 0,
      balanceAmount: 0,
      debt: 0,
      shopId: customer.shopId!,
      recordBillId: 0,
      createTs: at(daysAgo),
      remark: [],
      ...facts,
    })
    // Uses the parameter and not the field of the new asset. For deposited goods `facts` sets the
    // field to 0, but the history still has to show that one unit was received.
    correct({ propertyId, type, at: at(daysAgo), times })
  }
  addFreeAsset(findService('艾灸'), 'INIT', 500, 8, { initId: 1 })
  addFreeAsset(findArticle('P105'), 'GRADE_RIGHTS', 200, 1, {
    ...depositFields(1),
    type: 'BONUS',
    gradeNo: 'C103',
    remark: ['钻石卡会员礼'],
  })
}

/** Adds 2,000 bills over about nine years, the last of them a year ago, to try the app with long lists. */
function addLongHistory({ buy, visit }: ScriptedCustomer) {
  // The first bill lies 400 + 3,200 = 3,600 days back and the last one 401, since 1.6 is rounded
  // down to 1.
  const [bills, assets, since] = [2000, 300, 400]
  const owns: CustomerProperty[] = []
  // The last 20 of the 300 purchases are deposited goods instead of courses.
  const purchases = assets - 20
  for (let index = 0; index < bills; index++) {
    const daysAgo = since + Math.floor((bills - index) * 1.6)
    // Spreads the purchases evenly: a bill is one whenever `index * 0.15` passes a whole number,
    // as at 0, 7, 14 and 20. Index 0 counts because the term before it is negative, so a course
    // exists before the first visit. With ten uses per course and at most six visits between
    // purchases, `find` below has a course to return.
    const isPurchase = Math.floor((index * assets) / bills) > Math.floor(((index - 1) * assets) / bills)
    if (!isPurchase && owns.length) {
      visit(
        daysAgo,
        owns.find(({ times }) => times > 0)!,
      )
    } else if (owns.length < purchases) {
      const { shortName, price } = services[index % services.length]!
      // Ten uses at 80% of the single price, rounded to whole yuan per use. A price of 29,800 fen
      // gives 238.4, then 238, and so 2,380 yuan for the course.
      owns.push(buy(daysAgo, courseSale(shortName!, 10, Math.round((price * 0.8) / yuan) * 10)).lines[0]!.course!)
    } else {
      // Both payments come to 504 yuan. Of the last nine bills only index 1994 is a purchase, so
      // exactly one of these sales leaves a debt.
      const paid = index > bills - 10 ? [inMoney(404 * yuan), owed(100 * yuan)] : [inMoney(504 * yuan)]
      buy(daysAgo, { item: findArticle('P101'), num: 3, paid, keeps: depositFields(3) })
    }
  }
}

/**
 * Runs from the newest consultation to the oldest: the loop in `addShowcase` dates the first one
 * 25 days ago and `FIRST_VISIT` 150 days ago.
 */
const visits = ['FURTHER_VISIT', 'INTRA_COURSE', 'REEXAMINATION', 'RE_CONSUMPTION', 'OTHER', 'FIRST_VISIT'] as const

/** Adds the demo customers that the README lists, with fixed purchases and visits. */
export const addShowcase: DemoStep = (salon, random, now) => {
  const { addEvent, addFinishedEvent, addToDo } = createToDos(salon, random, now)
  const begin = createScript(salon, random, now)
  const tags = [
    { code: 'QUIET', name: '喜欢安静' },
    { code: 'LIGHT_TOUCH', name: '力度要轻' },
  ]
  const about = { classifySubCode: 'SKIN_SENSITIVE', gradeNo: 'C102', tags, avatar: 'site/customers/4.png' }

  /** Updates the customer's amount spent and stage. The class is always set to the highest one, whatever the customer has spent. */
  function updateTotals(customer: Customer) {
    updateCustomerTotal(salon, customer)
    customer.classifyCode = 'VALUE_A'
  }

  const full = begin(
    { ...about, name: '顾清扬', mobile: '13900000011', openid: 'open_qingyang', isInvitor: 'Y', remark: ['对精油过敏，护理前请再次确认'] },
    720,
  )
  addEverything(full, salon)
  // Planned for today, which isn't over yet, so `addToDo` leaves both unfinished without a random
  // choice.
  for (const type of ['GREETING', 'CALL']) addToDo(full.customer, type, midnight(now))
  addFinishedEvent(full.customer, 'SERVICE', [midnight(now, -52), midnight(now, -45)], '顾客已到店，事件自动完成', {
    lastServiceTime: midnight(now, -83),
  })
  addFinishedEvent(full.customer, 'RIGHTS', [midnight(now, -95), midnight(now, -70)], '顾客已购买项目，事件自动完成', { propertyTimes: 2 })
  for (const [index, arriveStoreType] of visits.entries()) {
    Object.assign(createConsultation(salon, full.customer, random, now - (index + 1) * 25 * day), { arriveStoreType })
  }
  // Finds bills with at least one ordinary line above 1,000 yuan. Gifts and trials have an
  // `itemType` and exchanges a `swapType`, so they don't count. The first package qualifies
  // through its 1,800 yuan course, the masks for 957 yuan don't.
  const bought = salon.bills.where(
    ({ customerId, status, purchaseList }) =>
      customerId === full.customer.id
      && status === 'NORMAL'
      && purchaseList.some(({ itemType, swapType, amount }) => !itemType && !swapType && amount > 100_000),
  )
  for (const [index, bill] of bought.entries())
    if (bill.type === 'CONSUME') addSuccessfulConsultation(salon, bill, visits[index % visits.length])
  for (const [place, { id }] of [full.simulated.adviser, full.simulated.beautician].entries()) {
    salon.contacts.add({
      weComCustomerId: `wm_${full.customer.id}`,
      weComCustomerName: '清扬婉兮',
      avatar: 'site/customers/4.png',
      gender: 'F',
      qyrCustomerId: full.customer.id,
      qyrUserId: id,
      qyrPositionNo: place ? 'SECOND' : 'FIRST',
      weComTagList: place ? [] : [{ weTagName: '老顾客' }, { weTagName: '敏感肌' }],
      weComRemark: JSON.stringify({
        remark: '顾清扬 徐汇',
        description: '对精油过敏，喜欢安静',
        remarkMobiles: [full.customer.mobile, '13611112222'],
      }),
      mobile: full.customer.mobile,
      createTs: now - 700 * day,
    })
  }

  for (const [place, coupon] of salon.coupons.filter(({ validType }) => validType === 'RELATIVE').entries()) {
    for (const daysAgo of [150, 5]) {
      // Coupons for the mall are used in both rounds. Of the others, the one from 150 days ago has
      // expired, and the one from 5 days ago is unused, except for the second coupon, where it is
      // deleted.
      const status = coupon.isEnableMall === 'Y' ? 'USED' : daysAgo > 100 ? 'EXPIRED' : place === 1 ? 'DELETED' : 'UN_USE'
      salon.customerCoupons.add({ ...createCustomerCoupon(coupon, full.customer.id, midnight(now, -daysAgo), random.between), status })
    }
  }

  const { id, createTs, distributionSubUserNo, shopId } = full.customer
  // Friends must have registered after this customer, because nobody can be invited by someone who
  // wasn't there yet. Those who already have an inviter keep theirs.
  const canBeInvited = (each: Customer) =>
    each.distributionSubUserNo === distributionSubUserNo
    && each.shopId === shopId
    && each.createTs > createTs
    && !each.inviteCustomerId
    && each.id !== id
  const newest = salon.customers.where(canBeInvited).sort((one, other) => other.createTs - one.createTs)
  for (const friend of newest.slice(0, 9)) friend.inviteCustomerId = id

  salon.smsCodes.set(full.customer.id, '482913')

  const twin = begin({ ...about, name: '顾清妍', mobile: '13900000012' }, 720)
  addEverything(twin, salon)
  setInvalid(salon, twin.customer, 'Y', subtractWorkingHours(now, 1))

  const regular = begin({ name: '江映雪', mobile: '13900000013', birthYear: 1988, birthDay: '09-23' }, 3700)
  addLongHistory(regular)
  // Read only after `addLongHistory`, so that both fields belong to the last of its visits.
  const { lastServiceTime, lastServiceBillId } = regular.customer
  const { id: eventId } = addEvent(regular.customer, 'SERVICE', midnight(lastServiceTime!, eventRules.longAbsence + 1), { lastServiceTime })
  // A `SERVICE` event stays unfinished even if the adviser has followed it up, so this to-do,
  // which takes its state from the event, is open too.
  addToDo(regular.customer, 'SERVICE_DANGER', midnight(now, 1), {
    eventId,
    lastServiceBillId,
    createTs: midnight(now),
    ext: { days: daysBetween(lastServiceTime!, now) - 1 },
  })
  for (const { customer } of [full, twin, regular]) updateTotals(customer)
}
