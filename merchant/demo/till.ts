import type { EpochMs, Fen } from '@/core/wire'
import { coursePrice, offers, createPurchaseLine, useCourse, type Sale } from '../salon/bill-lines'
import { goods, servicesOf, unlimitedService } from '../config/catalogue'
import { total } from '../salon/payments'
import type { ConsumeLine, CustomerProperty, Item, PurchaseLine, Service, StaffShare } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day } from '../salon/time'
import { createPayments } from './payments'
import type { Random } from './random'
import type { Holdings } from './simulated-customer'

interface CourseSale extends Sale {
  type?: CustomerProperty['type']
  /** Value of a course that the customer returns as a part of the payment. */
  credit?: Fen
}

/**
 * Returns functions that simulate sales and the use of courses. They change the customer's courses and return the line for the bill,
 * which the caller adds, so that courses and bills agree.
 */
export function createTill({ propertys }: Salon, random: Random) {
  const { pay } = createPayments(random)

  function addAsset({ customer, courses }: Holdings, sold: PurchaseLine, facts: Partial<CustomerProperty>): CustomerProperty {
    const property = sold.item as Item[]
    const debts = sold.billExtList[0]!.billPaymentList.filter(({ payType }) => payType === 'DEBT')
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
      createTs: sold.billExtList[0]!.lastUpdateTs,
      remark: [],
      ...facts,
    })
    sold.customerPropertyId = course.id
    courses.push(course)
    return course
  }

  return {
    addAsset,

    /** Sells the customer a course, which is paid by card or with money, and sometimes owed in part. */
    sellCourse(holdings: Holdings, service: Service, { seller, at, type = 'PURCHASE', credit = 0 }: CourseSale) {
      const isPurchase = type === 'PURCHASE'
      const isMixed = isPurchase && random.chance(0.08)
      const covered = isMixed
        ? [service, random.pick(servicesOf(holdings.customer.departmentNo).filter(each => each !== service))]
        : [service]
      const items = covered.map(({ id, no, name, shortName }) => ({ id, no, name, shortName }))
      const isUnLimitTimes = isPurchase && service === unlimitedService ? 'Y' : 'N'
      const price = coursePrice(service, type) - credit
      // The card's discount only applies to purchases, not to exchanges.
      const payments = price > 0 ? pay(credit ? undefined : holdings.card, price, 'serviceDiscount') : []

      const { times } = offers[type]
      const sold = createPurchaseLine(items, payments, { seller, at })
      sold.num = times
      sold.amount += credit
      if (!isPurchase) sold.itemType = type
      if (isUnLimitTimes === 'Y') sold.isUnLimitTimes = 'Y'
      const invalidTime = at + (isUnLimitTimes === 'Y' ? 90 : isPurchase ? 300 : 60) * day
      return { sold, course: addAsset(holdings, sold, { type, invalidTime }) }
    },

    /** Sells a random article, which the customer takes home. */
    sellGoods(holdings: Holdings, sale: Sale) {
      const { id, name, price } = random.pick(goods)
      return createPurchaseLine([{ id, name }], pay(holdings.card, price, 'goodsDiscount'), sale)
    },

    giveGoods(sale: Sale): PurchaseLine {
      const { id, name } = random.pick(goods)
      return { ...createPurchaseLine([{ id, name }], [], sale), itemType: 'GOODS_BONUS' }
    },

    /**
     * Gives the customer one unit of deposited goods. The returned bill line is worth nothing, because the price was counted at the sale.
     */
    takeOut(deposit: CustomerProperty, by: StaffShare): ConsumeLine {
      deposit.depositTimes = (deposit.depositTimes ?? 0) - 1
      return { item: deposit.property, num: 1, customerPropertyId: deposit.id, worth: 0, billUserList: [by] }
    },

    use: (course: CustomerProperty, by: StaffShare, at: EpochMs) => useCourse(course, random.pick(course.property), by, at),
  }
}
