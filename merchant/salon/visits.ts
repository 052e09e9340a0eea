import type { EpochMs } from '@/core/wire'
import { services } from './catalogue'
import type { Random } from './random'
import type { Bill, CustomerProperty, PurchaseLine, Service, Staff } from './records'
import type { Salon } from './salon'
import { createTill, share, type Purse } from './till'
import { dayStamp } from './time'

/** What the salon knows of a customer's ways; it isn't written in her file. */
export interface Habit extends Purse {
  adviser: Staff
  beautician: Staff
  favourite: Service
  debt?: { course: CustomerProperty; sold: PurchaseLine; bill: Bill }
}

/** The visits of a salon, each with what it changes: the bill, the courses and the card, the customer's file. */
export function createVisits(salon: Salon, random: Random, now: EpochMs) {
  const till = createTill(salon, random)

  function openBill({ customer }: Habit, type: Bill['type'], at: EpochMs) {
    return salon.bills.add({
      no: dayStamp(at) + String(salon.bills.size % 10_000).padStart(4, '0'),
      type,
      status: 'NORMAL',
      amount: 0,
      shopId: customer.shopId!,
      customerId: customer.id,
      departmentList: [customer.departmentNo],
      submitTime: at,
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

  function repayDebt(habit: Habit, at: EpochMs) {
    if (!habit.debt) return
    const { course, sold, bill } = habit.debt
    bill.billPaymentList.push(till.repay(course, sold, at))
    habit.debt = undefined
  }

  /** A trial on the first visit, a whole course later. */
  function buyCourse(habit: Habit, bill: Bill) {
    const { customer, favourite } = habit
    const isTrial = customer.stage === 'POTENTIAL'
    const service = random.chance(0.7) ? favourite : random.pick(services)
    const { sold, course } = till.sellCourse(habit, service, sellerOf(habit), bill.submitTime, isTrial)
    course.recordBillId = bill.id
    addSale(bill, sold)
    if (course.debt) habit.debt = { sold, course, bill }
    if (isTrial) bill.isNewCustomer = 'Y'
    else if (customer.stage === 'TRIAL') bill.isNewMember = 'Y'
    customer.stage = isTrial ? 'TRIAL' : 'MEMBER'
    return course
  }

  const sellerOf = ({ adviser, beautician }: Habit) =>
    random.chance(0.6) ? share(adviser, 'FIRST') : share(beautician, 'SECOND')

  return {
    hadCard: till.hadCard,

    /** One visit, from the course she has or buys to the settled bill; one that still goes on leaves its bill open. */
    serve(habit: Habit, start: EpochMs, end: EpochMs): Bill {
      const { customer, courses, beautician } = habit
      const hers = courses.find(course => course.times > 0 && course.invalidTime! > start)
      if (!hers && customer.stage !== 'POTENTIAL' && random.chance(0.25)) {
        const bill = openBill(habit, habit.card ? 'CARD_RECHARGE' : 'CARD_PURCHASE', start)
        addSale(bill, till.sellCard(habit, sellerOf(habit), start))
        bill.settledTime = start
      }
      repayDebt(habit, start)

      const bill = openBill(habit, 'CONSUME', start)
      bill.consumeList.push(till.use(hers ?? buyCourse(habit, bill), share(beautician, 'SECOND'), start))
      if (random.chance(0.1)) addSale(bill, till.sellGoods(habit, sellerOf(habit), start))
      if (end <= now) bill.settledTime = end
      customer.lastServiceTime = start
      customer.lastServiceBillId = bill.id
      return bill
    },
  }
}
