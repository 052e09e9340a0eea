import type { BillPayment } from '@/core/records/bill'
import type { PositionNo } from '@/core/records/staff'
import type { EpochMs, Fen } from '@/core/wire'
import { goods, services, unlimitedService } from './catalogue'
import type { Purse } from './habit'
import { createPayments, tenYuan, total } from './payments'
import type { Random } from './random'
import type { ConsumeLine, CustomerProperty, Item, PurchaseLine, Service, Staff, StaffShare } from './records'
import type { Salon } from './salon'
import { day } from './time'

/** Who sold something, and when. */
export interface Sale {
  seller: StaffShare
  at: EpochMs
}

interface CourseSale extends Sale {
  type?: CustomerProperty['type']
  /** What she gives for it besides money: the rest of another course. */
  credit?: Fen
}

/** How often a course can be used, for which part of the price. */
const offers = {
  PURCHASE: { times: 10, share: 0.85 },
  TRIAL: { times: 1, share: 0.4 },
  BONUS: { times: 1, share: 0 },
}

export function priceOf(service: Service, type: CustomerProperty['type'] = 'PURCHASE'): Fen {
  const { times, share } = offers[type]
  return Math.round((service.price * times * share) / tenYuan) * tenYuan
}

/** How a member of staff is named on a bill that credits her. */
export function share(staff: Staff, positionNo: PositionNo): StaffShare {
  return { userId: staff.id, userNo: staff.no, userName: staff.name, userShopId: staff.shopId!, positionNo }
}

/** A line as it stands on the bill on the day of the sale. */
export function line(item: PurchaseLine['item'], payments: BillPayment[], { seller, at }: Sale): PurchaseLine {
  return {
    item,
    num: 1,
    amount: total(payments),
    billExtList: [{
      isRepayment: 'N',
      billPaymentList: payments,
      billUserList: [seller],
      lastUpdateTs: at,
      lastUpdateUser: { name: '收银台' },
    }],
  }
}

/** The cashier's desk: every sale and every use passes here, so courses and bills always agree. */
export function createTill({ propertys }: Salon, random: Random) {
  const { pay } = createPayments(random)

  /** What a line has sold is hers to use from now on. */
  function handOver({ customer, courses }: Purse, sold: PurchaseLine, facts: Partial<CustomerProperty>): CustomerProperty {
    const property = sold.item as Item[]
    const debts = sold.billExtList[0].billPaymentList.filter(({ payType }) => payType === 'DEBT')
    const course = propertys.add({
      customerId: customer.id,
      type: 'PURCHASE',
      propertyName: property.map(({ name }) => name).join('+'),
      property,
      isMixed: property.length > 1 ? 'Y' : 'N',
      mixedPropertyNo: property.length > 1 ? property.map(({ no }) => no).join('+') : undefined,
      isDeposit: 'N',
      isUnLimitTimes: sold.isUnLimitTimes ?? 'N',
      times: sold.num,
      timesTotal: sold.num,
      totalPrice: sold.amount,
      balanceAmount: sold.amount,
      debt: total(debts),
      shopId: customer.shopId!,
      recordBillId: 0,
      createTs: sold.billExtList[0].lastUpdateTs,
      remark: [],
      ...facts,
    })
    sold.customerPropertyId = course.id
    courses.push(course)
    return course
  }

  return {
    handOver,

    sellCourse(purse: Purse, service: Service, { seller, at, type = 'PURCHASE', credit = 0 }: CourseSale) {
      const isPurchase = type === 'PURCHASE'
      const isMixed = isPurchase && random.chance(0.08)
      const covered = isMixed ? [service, random.pick(services.filter(each => each !== service))] : [service]
      const items = covered.map(({ id, no, name, shortName }) => ({ id, no, name, shortName }))
      const isUnLimitTimes = isPurchase && service === unlimitedService ? 'Y' : 'N'
      const price = priceOf(service, type) - credit
      const payments = price > 0 ? pay(purse.card, price, 'serviceDiscount') : []

      const { times } = offers[type]
      const sold = line(items, payments, { seller, at })
      sold.num = times
      sold.amount += credit
      if (!isPurchase) sold.itemType = type
      if (isUnLimitTimes === 'Y') sold.isUnLimitTimes = 'Y'
      const invalidTime = at + (isUnLimitTimes === 'Y' ? 90 : isPurchase ? 300 : 60) * day
      return { sold, course: handOver(purse, sold, { type, invalidTime }) }
    },

    sellGoods(purse: Purse, sale: Sale) {
      const { id, name, price } = random.pick(goods)
      return line([{ id, name }], pay(purse.card, price, 'goodsDiscount'), sale)
    },

    giveGoods(sale: Sale): PurchaseLine {
      const { id, name } = random.pick(goods)
      return { ...line([{ id, name }], [], sale), itemType: 'GOODS_BONUS' }
    },

    /** Hands over one of the goods that wait for her. They were earned for when they were sold, so this is worth nothing more. */
    takeOut(deposit: CustomerProperty, by: StaffShare): ConsumeLine {
      deposit.depositTimes = (deposit.depositTimes ?? 0) - 1
      return { item: deposit.property, num: 1, customerPropertyId: deposit.id, worth: 0, billUserList: [by] }
    },

    /**
     * Takes one time off a course. The last one is worth what is left, so that nothing is lost in rounding; a course
     * without a limit has no last one.
     */
    use(course: CustomerProperty, by: StaffShare, at: EpochMs): ConsumeLine {
      const isLimited = course.isUnLimitTimes === 'N'
      const share = Math.floor(course.totalPrice / course.timesTotal)
      const worth = isLimited && course.times === 1 ? course.balanceAmount : Math.min(share, course.balanceAmount)
      if (isLimited) course.times -= 1
      course.balanceAmount -= worth
      course.lastConsumeTime = at
      return {
        item: [random.pick(course.property)],
        num: 1,
        itemType: course.type === 'PURCHASE' ? undefined : course.type,
        customerPropertyId: course.id,
        worth,
        billUserList: [by],
      }
    },
  }
}
