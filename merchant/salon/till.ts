import type { EpochMs, Fen, PositionNo } from '@/core/wire'
import { cardTypes, goods } from './catalogue'
import { paymentTypes } from './models'
import type { Random } from './random'
import type {
  CardType, ConsumeLine, Customer, CustomerCard, CustomerProperty, Payment, PurchaseLine, Service, Staff, StaffShare,
} from './records'
import type { Salon } from './salon'
import { day } from './time'

const courseTimes = 10
const tenYuan = 1000
const owableFrom = 100 * tenYuan

/** What a customer holds: one card at most, and the courses she has bought. */
export interface Purse {
  customer: Customer
  card?: CustomerCard
  courses: CustomerProperty[]
}

/** How a member of staff is named on a bill that credits her. */
export function share(staff: Staff, positionNo: PositionNo): StaffShare {
  return { userId: staff.id, userNo: staff.no, userName: staff.name, userShopId: staff.shopId!, positionNo }
}

/** The cashier's desk: every sale and every use passes here, so cards, courses and bills always agree. */
export function createTill({ cards, propertys }: Salon, random: Random) {
  function takeMoney(amount: Fen): Payment {
    const { code, name } = random.pick(paymentTypes)
    return { payType: code, payTypeName: name, amount }
  }

  /** From her card while it holds enough, else in money; now and then a part is left owing. */
  function pay({ card }: Purse, price: Fen, discount: 'serviceDiscount' | 'goodsDiscount'): Payment[] {
    const cardPrice = card ? (price * card[discount]) / 100 : Infinity
    if (card && card.balance >= cardPrice) {
      card.balance -= cardPrice
      return [{ payType: 'CARD', payTypeName: '卡金', amount: cardPrice }]
    }
    if (price < owableFrom || !random.chance(0.06)) return [takeMoney(price)]
    const owed = Math.floor(price / 3 / tenYuan) * tenYuan
    return [takeMoney(price - owed), { payType: 'DEBT', payTypeName: '欠款', amount: owed }]
  }

  function line(item: PurchaseLine['item'], payments: Payment[], seller: StaffShare, at: EpochMs): PurchaseLine {
    return {
      item,
      num: 1,
      amount: payments.reduce((total, payment) => total + payment.amount, 0),
      billExtList: [{
        isRepayment: 'N',
        billPaymentList: payments,
        billUserList: [seller],
        lastUpdateTs: at,
        lastUpdateUser: { name: '收银台' },
      }],
    }
  }

  function addCard({ customer }: Purse, type: CardType, at: EpochMs, left: number) {
    return cards.add({
      customerId: customer.id,
      status: 'NORMAL',
      cardTypeId: type.id,
      cardType: { id: type.id, name: type.name },
      cardNo: `8${customer.no}`,
      balance: type.price * left,
      bonus: type.bonusAmount,
      serviceDiscount: type.serviceDiscount,
      goodsDiscount: type.goodsDiscount,
      shopId: customer.shopId!,
      createTs: at,
      remark: [],
    })
  }

  return {
    /** A card from before the year began, partly used. */
    hadCard(purse: Purse) {
      purse.card = addCard(purse, random.pick(cardTypes), purse.customer.createTs, random.between(1, 4) / 5)
    },

    sellCard(purse: Purse, seller: StaffShare, at: EpochMs) {
      const type = random.pick(cardTypes)
      if (purse.card) {
        purse.card.balance += type.price
        purse.card.bonus += type.bonusAmount
      } else {
        purse.card = addCard(purse, type, at, 1)
      }
      const { id, no, name, bonusAmount } = type
      return line([{ id, no, name, bonusAmount }], [takeMoney(type.price)], seller, at)
    },

    sellCourse(purse: Purse, service: Service, seller: StaffShare, at: EpochMs, isTrial: boolean) {
      const { id, no, name, shortName } = service
      const item = { id, no, name, shortName }
      const times = isTrial ? 1 : courseTimes
      const price = Math.round((service.price * times * (isTrial ? 0.4 : 0.85)) / tenYuan) * tenYuan
      const payments = pay(purse, price, 'serviceDiscount')
      const sold = line([item], payments, seller, at)
      if (isTrial) sold.itemType = 'TRIAL'
      const course = propertys.add({
        customerId: purse.customer.id,
        type: isTrial ? 'TRIAL' : 'PURCHASE',
        propertyName: name,
        property: [item],
        isMixed: 'N',
        isDeposit: 'N',
        isUnLimitTimes: 'N',
        times,
        timesTotal: times,
        totalPrice: sold.amount,
        balanceAmount: sold.amount,
        debt: payments.find(payment => payment.payType === 'DEBT')?.amount ?? 0,
        shopId: purse.customer.shopId!,
        recordBillId: 0,
        createTs: at,
        invalidTime: at + (isTrial ? 60 : 300) * day,
        remark: [],
      })
      purse.courses.push(course)
      return { sold, course }
    },

    sellGoods(purse: Purse, seller: StaffShare, at: EpochMs) {
      const { id, no, name, price } = random.pick(goods)
      return line([{ id, no, name }], pay(purse, price, 'goodsDiscount'), seller, at)
    },

    /** Takes one time off a course. The last one is worth what is left, so that nothing is lost in rounding. */
    use(course: CustomerProperty, by: StaffShare, at: EpochMs): ConsumeLine {
      const worth = course.times === 1 ? course.balanceAmount : Math.floor(course.totalPrice / course.timesTotal)
      course.times -= 1
      course.balanceAmount -= worth
      course.lastConsumeTime = at
      return {
        item: course.property,
        num: 1,
        itemType: course.type === 'TRIAL' ? 'TRIAL' : undefined,
        customerPropertyId: course.id,
        worth,
        billUserList: [by],
      }
    },

    /** Pays what is still owed on a course; the money counts on the day it comes. */
    repay(course: CustomerProperty, sold: PurchaseLine, at: EpochMs) {
      const payment: Payment = { ...takeMoney(course.debt), isRepayment: 'Y' }
      course.debt = 0
      const [first] = sold.billExtList
      sold.billExtList.push({ ...first, isRepayment: 'Y', billPaymentList: [payment], lastUpdateTs: at })
      return payment
    },
  }
}
