import type { BillPayment } from '@/core/records/bill'
import type { EpochMs, Fen } from '@/core/wire'
import { assignStaff } from '../salon/assignment'
import { purchaseLine, staffShare } from '../salon/bill-lines'
import { cardTypes, services } from '../salon/config/catalogue'
import type { Bill, Correction, Customer, CustomerCard, CustomerProperty, Item, PurchaseLine } from '../salon/records'
import type { Salon } from '../salon/salon'
import { hour, midnight } from '../salon/time'
import { createBillWriter } from './bills'
import { createDebts } from './debts'
import { cardTerms } from './member-cards'
import type { Random } from './random'
import type { SimulatedCustomer } from './simulated-customer'
import { createTill } from './till'

/** A sale in a customer's script. */
export interface ScriptedSale {
  item: Item
  num: number
  paid: BillPayment[]
  itemType?: PurchaseLine['itemType']
  /** The course or deposited goods that result from it; `undefined` for goods that the customer takes home. */
  keeps?: Partial<CustomerProperty>
}

export const inMoney = (amount: Fen): BillPayment => ({ payType: 'WECHAT', payTypeName: '微信支付', amount })
export const owed = (amount: Fen): BillPayment => ({ payType: 'DEBT', payTypeName: '欠款', amount })
export const byCard = (amount: Fen): BillPayment => ({ payType: 'CARD', payTypeName: '卡金', amount })

const nameOnly = ({ id, no, name, shortName }: Item): Item => ({ id, no, name, shortName })

export type ScriptedCustomer = ReturnType<ReturnType<typeof createScript>>

/** Returns a function that adds a customer whose purchases and visits are given day by day, with the same bills as other customers. */
export function createScript(salon: Salon, random: Random, now: EpochMs) {
  const till = createTill(salon, random)
  const book = createBillWriter(salon, random)
  const [adviser, beautician] = ['101', '201'].map(no => salon.staff.where(each => each.shopId === salon.shops[0].id && each.no === no)[0])
  const at = (daysAgo: number) => midnight(now, -daysAgo) + 14 * hour

  return function begin(facts: Pick<Customer, 'name' | 'mobile'> & Partial<Customer>, daysAgo: number) {
    const createTs = at(daysAgo)
    const customer = salon.customers.add({
      no: String(salon.id * 10_000 + salon.customers.size + 1),
      gender: 'F', birthYear: 1990, birthDay: '06-18', birthType: 'S', sourceCode: 'WALK_IN', tags: [], isInvitor: 'N', isInvalid: 'N',
      shopId: adviser.shopId, departmentNo: adviser.departmentNo!, serviceCycle: 14, stage: 'MEMBER', createTs, remark: [],
      ...assignStaff([{ positionNo: 'FIRST', no: adviser.no, since: createTs }, { positionNo: 'SECOND', no: beautician.no, since: createTs }]),
      ...facts,
    })
    random.restart(customer.id)
    const simulated: SimulatedCustomer = { customer, courses: [], adviser, beautician, favourite: services[0] }
    const correct = (correction: Omit<Correction, 'id' | 'customerId'>) => salon.corrections.add({ customerId: customer.id, ...correction })

    function settle(bill: Bill) {
      bill.settledTime = bill.submitTime + hour
      return bill
    }

    function sell(bill: Bill, { item, num, paid, itemType, keeps }: ScriptedSale) {
      const sold = { ...purchaseLine([nameOnly(item)], paid, { seller: staffShare(adviser, 'FIRST'), at: bill.submitTime }), num, itemType }
      if (keeps?.isUnLimitTimes) sold.isUnLimitTimes = keeps.isUnLimitTimes
      book.addSale(bill, sold)
      const card = simulated.card
      if (card) for (const { payType, amount } of paid) if (payType === 'CARD') card.balance -= amount
      return { sold, course: keeps && till.addAsset(simulated, sold, { recordBillId: bill.id, ...keeps }) }
    }

    return {
      customer,
      simulated,
      at,
      correct,

      /** Buys a card, or imports it from another system if `facts` has a balance. */
      addCard(place: number, day: number, facts: Partial<CustomerCard> = {}) {
        const type = cardTypes[place]
        const card = salon.cards.add({
          customerId: customer.id, status: 'NORMAL', ...cardTerms(type), cardNo: `8${customer.no}${salon.cards.size % 10}`,
          balance: type.price, bonus: type.bonusAmount, shopId: customer.shopId!, createTs: at(day), remark: [], ...facts,
        })
        const { id: cardId, balance, bonus } = card
        if (facts.balance !== undefined) {
          correct({ cardId, type: 'INIT', at: at(day), balance, bonus })
          return card
        }
        const bill = settle(book.open(simulated, 'CARD_PURCHASE', at(day)))
        const { id, name, price, bonusAmount } = type
        book.addSale(bill, purchaseLine([{ id, name, bonusAmount }], [inMoney(price)], { seller: staffShare(adviser, 'FIRST'), at: at(day) }))
        bill.cardId = cardId
        simulated.card = card
        return card
      },

      /** Buys several things on one bill. */
      buy(day: number, ...sales: ScriptedSale[]) {
        const bill = settle(book.open(simulated, 'CONSUME', at(day)))
        return { bill, lines: sales.map(sale => sell(bill, sale)) }
      },

      /** Uses each of these courses once, and takes one of deposited goods. */
      visit(day: number, ...assets: CustomerProperty[]) {
        const bill = settle(book.open(simulated, 'CONSUME', at(day)))
        const by = staffShare(beautician, 'SECOND')
        bill.consumeList = assets.map(asset => (asset.isDeposit === 'Y' ? till.takeOut(asset, by) : till.use(asset, by, at(day))))
        Object.assign(customer, { lastServiceTime: at(day), lastServiceBillId: bill.id })
        return bill
      },

      /** Cancels a bill an hour after it was entered. */
      cancelBill(bill: Bill) {
        for (const payment of bill.billPaymentList) {
          payment.status = 'CANCEL'
          if (payment.payType === 'CARD') simulated.card!.balance += payment.amount
        }
        Object.assign(bill, { status: 'CANCEL', cancelTime: bill.submitTime + hour })
      },

      /** Pays a part of a debt. */
      repay: createDebts(salon, book, random).repay,
    }
  }
}
