import type { EpochMs, Id } from '@/core/wire'
import { total } from '../salon/payments'
import type { Bill, PurchaseLine } from '../salon/records'
import type { Salon } from '../salon/salon'
import { dayStamp } from '../salon/time'
import type { Random } from './random'
import type { SimulatedCustomer } from './simulated-customer'

const remarks = ['顾客需要开发票', '下次护理赠送面膜一片', '顾客对精油过敏，护理前请再次确认；本次已改用无香产品，费用不变']

/** Returns two functions that write simulated bills as a cashier does: `open` adds an empty bill, `addSale` adds a sold item to it. */
export function createBillWriter({ bills }: Salon, random: Random) {
  return {
    /** Adds a bill without items. The bill isn't settled until the caller sets `settledTime`. */
    open({ customer, adviser, card }: SimulatedCustomer, type: Bill['type'], at: EpochMs, shopId: Id = customer.shopId!): Bill {
      return bills.add({
        no: dayStamp(at) + String(bills.size % 10_000).padStart(4, '0'),
        type,
        status: 'NORMAL',
        amount: 0,
        shopId,
        customerId: customer.id,
        cardId: card?.id,
        departmentList: [customer.departmentNo],
        groupList: adviser.shopId === shopId ? [adviser.groupNo!] : [],
        submitTime: at,
        lastUpdateUser: { name: '前台' },
        remark: random.chance(0.1) ? [random.pick(remarks)] : [],
        sign: random.chance(0.5) ? 'site/signature.svg' : undefined,
        billPaymentList: [],
        purchaseList: [],
        consumeList: [],
      })
    },

    addSale(bill: Bill, sold: PurchaseLine) {
      const payments = sold.billExtList.flatMap(record => record.billPaymentList)
      bill.purchaseList.push(sold)
      bill.billPaymentList.push(...payments)
      bill.amount += total(payments)
      // A few payments were entered by mistake and cancelled.
      if (payments.length && random.chance(0.01)) {
        bill.billPaymentList.push({ ...payments[0]!, payType: 'CASH', payTypeName: '现金', status: 'CANCEL' })
      }
      const sellers = sold.billExtList.flatMap(record => record.billUserList)
      if (sellers.some(seller => seller.userShopId !== bill.shopId)) bill.isHelp = 'Y'
    },
  }
}
