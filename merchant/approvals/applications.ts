import type { EpochMs, Id } from '@/core/wire'
import type { Random } from '../demo/random'
import { goods, servicesOf } from '../config/catalogue'
import { showcaseCustomers } from '../demo/people'
import type { Bill, CustomerProperty, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { dayStamp } from '../salon/time'
import type { Approval, ApprovalCode } from './approvals'

type Application = Pick<Approval, 'code' | 'content' | 'params' | 'remark'>
type Write = (salon: Salon, applicant: Staff, random: Random, at: EpochMs) => Omit<Application, 'code'> | undefined

const pickRecent = <Row>(random: Random, rows: Row[]): Row | undefined => (rows.length ? random.pick(rows.slice(-20)) : undefined)

/**
 * Whether the customer is one of the README's showcase customers. They have no applications, because an approval would change their
 * records.
 */
const isShowcase = ({ customers }: Salon, customerId: Id) => showcaseCustomers.includes(customers.get(customerId)!.mobile)

function keepSuitable<Row extends { customerId: Id }>(salon: Salon, { no, groupUserNos }: Staff, rows: Row[]): Row[] {
  const offered = rows.filter(({ customerId }) => !isShowcase(salon, customerId))
  return groupUserNos ? offered.filter(({ customerId }) => salon.customers.get(customerId)!.distributionUserNo === no) : offered
}

function findBills(salon: Salon, applicant: Staff, at: EpochMs, test: (bill: Bill) => unknown) {
  const bills = salon.bills.where(
    bill => bill.shopId === applicant.shopId && bill.status === 'NORMAL' && !!bill.settledTime && bill.settledTime < at && !!test(bill),
  )
  return keepSuitable(salon, applicant, bills).sort((one, other) => one.submitTime - other.submitTime)
}

function findCourses(salon: Salon, applicant: Staff, at: EpochMs, test: (course: CustomerProperty) => boolean) {
  const courses = salon.propertys.where(each => each.shopId === applicant.shopId && each.createTs < at && test(each))
  return keepSuitable(salon, applicant, courses).sort((one, other) => one.createTs - other.createTs)
}

const toNamedCustomer = ({ customers }: Salon, customerId: number) => {
  const { id, name } = customers.get(customerId)!
  return { id, name }
}

/**
 * Functions that create an application of each kind, with the fields that the cashier's software sends. They return `undefined` if the
 * shop has no suitable record.
 */
const writers: Record<Exclude<ApprovalCode, 'QT101'>, Write> = {
  SY117(salon, applicant, random, at) {
    const { shopId, name } = applicant
    const course = pickRecent(
      random,
      findCourses(salon, applicant, at, ({ debt }) => debt > 0),
    )
    if (!course) return undefined
    const { debt, times, timesTotal, totalPrice, property, recordBillId } = course
    const bill = salon.bills.get(recordBillId)!
    return {
      remark: '老顾客，尾款协商抹掉',
      content: {
        detail: { itemType: 'SERVICE', target: property, num: timesTotal, amount: totalPrice },
        clearAmount: debt,
        sumDebt: debt,
        remainingDebt: debt,
        times,
        afterTimes: times,
        department: bill.departmentList.map(departmentNo => ({ departmentNo })),
        userName: name,
        billNo: bill.no,
        createTs: bill.settledTime,
      },
      params: { id: course.id, customer: toNamedCustomer(salon, course.customerId), shopId, billBody: { billId: bill.id, amount: debt } },
    }
  },

  LS101(salon, applicant, random, at) {
    const bill = pickRecent(
      random,
      findBills(salon, applicant, at, each => each.type === 'CONSUME' && !each.purchaseList.length),
    )
    if (!bill) return undefined
    const { id, no, type, shopId, customerId, submitTime, settledTime, departmentList } = bill
    return {
      remark: '开错了顾客，重新开单',
      content: {
        no,
        type,
        shopId,
        customer: toNamedCustomer(salon, customerId),
        departmentList,
        consumeTime: submitTime,
        submitTime: settledTime,
        createUser: { name: applicant.name },
      },
      params: { id, remark: ['开错了顾客，重新开单'] },
    }
  },

  GK1111(salon, applicant, random, at) {
    const { shopId, id: userId, name } = applicant
    const given = pickRecent(
      random,
      findCourses(
        salon,
        applicant,
        at,
        ({ times, timesTotal, isUnLimitTimes, isDeposit, balanceAmount }) =>
          isUnLimitTimes === 'N' && isDeposit !== 'Y' && times > 0 && times < timesTotal && balanceAmount > 0,
      ),
    )
    if (!given) return undefined
    const wanted = random.pick(
      servicesOf(salon.customers.get(given.customerId)!.departmentNo).filter(({ id }) => id !== given.property[0]!.id),
    )
    const num = Math.max(1, Math.floor(given.balanceAmount / wanted.price))
    const price = num * wanted.price
    const cost = 2000
    const bill = salon.bills.get(given.recordBillId)!
    const departmentName = salon.departments.find(({ no }) => no === bill.departmentList[0])?.name
    const amount = price + cost - given.balanceAmount
    const billUserList = [{ user: { id: userId, name } }]
    return {
      remark: '顾客想改做其他项目',
      content: { customer: toNamedCustomer(salon, given.customerId), billBody: { sourceBillNo: bill.no, sourceBillId: bill.id } },
      params: {
        customer: toNamedCustomer(salon, given.customerId),
        shopId,
        billBody: { amount, remark: ['已与顾客确认差价'], departmentName, submitTime: at },
        billPaymentList: amount < 0 ? [{ payTypeName: '微信支付', amount }] : [],
        purchaseList: [
          {
            billUserList,
            billItemBody: {
              name: given.propertyName,
              swapType: 'OUT',
              num: given.times,
              isUnLimitTimes: 'N',
              consumeType: 'N',
              cost,
              singleAmount: Math.round(given.totalPrice / given.timesTotal),
              amount: -given.balanceAmount,
            },
          },
          {
            billUserList,
            billItemBody: {
              name: wanted.name,
              swapType: 'IN',
              num,
              isUnLimitTimes: 'N',
              consumeType: 'N',
              singleAmount: wanted.price,
              amount: price,
            },
          },
        ],
      },
    }
  },

  LS103(salon, applicant, random, at) {
    const byPhone = ['WECHAT', 'ALIPAY']
    const bill = pickRecent(
      random,
      findBills(salon, applicant, at, each => each.billPaymentList.some(({ payType, status }) => byPhone.includes(payType) && !status)),
    )
    if (!bill) return undefined
    const { payType, amount } = bill.billPaymentList.find(payment => byPhone.includes(payment.payType))!
    return {
      remark: '顾客重复付款',
      content: {
        amount,
        type: payType,
        customer: toNamedCustomer(salon, bill.customerId),
        channel: 'SQB_WX',
        outTradeNo: `QV${dayStamp(bill.submitTime)}${bill.id}`,
        createTs: bill.settledTime,
        billThdPayment: [{ isRefund: 'N', billNo: bill.no, billId: bill.id, amount }],
      },
      params: { id: bill.id },
    }
  },

  YX101(salon, { shopId, id: userId, no }, random, at) {
    const customer = pickRecent(
      random,
      salon.customers.where(each => each.shopId === shopId && each.distributionUserNo === no && each.isInvalid === 'N'),
    )
    if (!customer) return undefined
    const { name: mallItemName, price } = random.pick(goods)
    const item = {
      mallItemName,
      mallItemNum: 1,
      price,
      actualPay: price,
      payType: 'WECHAT',
      payChannel: 'SQB_WX',
      selfTakeShopId: shopId,
      userId,
      userProfit: Math.round(price / 2000) * 100,
    }
    return {
      remark: '顾客拍错了，申请退款',
      content: {
        no: `SC${dayStamp(at)}${customer.id % 1000}`,
        createTs: at - 7_200_000,
        actualPay: price,
        customer: { name: customer.name },
        customerRemark: '请包装成礼物',
        orderItemList: [item],
      },
    }
  },
}

/**
 * Returns a new application about a record of the applicant's shop, or `undefined` if no record is suitable. Doesn't store the application.
 */
export function writeApplication(code: Exclude<ApprovalCode, 'QT101'>, ...about: Parameters<Write>): Application | undefined {
  const application = writers[code](...about)
  return application && { code, ...application }
}
