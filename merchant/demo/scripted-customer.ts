import type { EpochMs, Fen } from '@/core/wire'
import { staffFields } from '../salon/assignment'
import { createPurchaseLine, createStaffShare } from '../salon/bill-lines'
import { cardTypes, services } from '../config/catalogue'
import type { Bill, BillPayment, Correction, Customer, CustomerCard, CustomerProperty, Item, PurchaseLine } from '../salon/records'
import type { Salon } from '../salon/salon'
import { firstOf } from '../salon/table'
import { hour, midnight } from '../salon/time'
import { createBillWriter } from './bills'
import { createDebts } from './debts'
import { cardTerms } from './member-cards'
import type { Random } from './random'
import type { SimulatedCustomer } from './simulated-customer'
import { createTill } from './till'

export interface ScriptedSale {
  item: Item
  num: number
  paid: BillPayment[]
  itemType?: PurchaseLine['itemType']
  /**
   * Fields of the course or deposited goods that the customer owns afterwards; `undefined` for goods that the customer takes
   * home.
   */
  keeps?: Partial<CustomerProperty>
}

export const inMoney = (amount: Fen): BillPayment => ({ payType: 'WECHAT', payTypeName: '微信支付', amount })
export const owed = (amount: Fen): BillPayment => ({ payType: 'DEBT', payTypeName: '欠款', amount })
export const byCard = (amount: Fen): BillPayment => ({ payType: 'CARD', payTypeName: '卡金', amount })

const nameOnly = ({ id, no, name, shortName }: Item): Item => ({ id, no, name, shortName })

export type ScriptedCustomer = ReturnType<ReturnType<typeof createScript>>

/**
 * Returns a function that adds a customer to the first shop, and returns functions that add fixed purchases and visits of this customer.
 * All days are numbers of days before today.
 */
export function createScript(salon: Salon, random: Random, now: EpochMs) {
  const till = createTill(salon, random)
  const book = createBillWriter(salon, random)
  const staffWithNo = (no: string) => firstOf(salon.staff.where(each => each.shopId === firstOf(salon.shops).id && each.no === no))
  const adviser = staffWithNo('101')
  const beautician = staffWithNo('201')
  const at = (daysAgo: number) => midnight(now, -daysAgo) + 14 * hour

  return function begin(facts: Pick<Customer, 'name' | 'mobile'> & Partial<Customer>, daysAgo: number) {
    const createTs = at(daysAgo)
    const customer = salon.customers.add({
      no: String(salon.id * 10_000 + salon.customers.size + 1),
      gender: 'F',
      birthYear: 1990,
      birthDay: '06-18',
      birthType: 'S',
      sourceCode: 'WALK_IN',
      tags: [],
      isInvitor: 'N',
      isInvalid: 'N',
      shopId: adviser.shopId,
      departmentNo: adviser.departmentNo!,
      serviceCycle: 14,
      stage: 'MEMBER',
      createTs,
      remark: [],
      ...staffFields([
        { positionNo: 'FIRST', no: adviser.no, since: createTs },
        { positionNo: 'SECOND', no: beautician.no, since: createTs },
      ]),
      ...facts,
    })
    random.restart(customer.id)
    const simulated: SimulatedCustomer = { customer, courses: [], adviser, beautician, favourite: services[0]! }
    /** Records a change of the customer's cards, courses or points that isn't part of a bill. */
    const correct = (correction: Omit<Correction, 'id' | 'customerId'>) => salon.corrections.add({ customerId: customer.id, ...correction })

    function settleBill(bill: Bill) {
      bill.settledTime = bill.submitTime + hour
      return bill
    }

    function addSale(bill: Bill, { item, num, paid, itemType, keeps }: ScriptedSale) {
      const sold = {
        ...createPurchaseLine([nameOnly(item)], paid, { seller: createStaffShare(adviser, 'FIRST'), at: bill.submitTime }),
        num,
        itemType,
      }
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

      /**
       * Sells the customer the card type at index `place`, and returns the card. If `facts` contains a balance, the card is imported
       * from another system instead, without a bill.
       */
      addCard(place: number, day: number, facts: Partial<CustomerCard> = {}) {
        const type = cardTypes[place]!
        const card = salon.cards.add({
          customerId: customer.id,
          status: 'NORMAL',
          ...cardTerms(type),
          cardNo: `8${customer.no}${salon.cards.size % 10}`,
          balance: type.price,
          bonus: type.bonusAmount,
          shopId: customer.shopId!,
          createTs: at(day),
          remark: [],
          ...facts,
        })
        const { id: cardId, balance, bonus } = card
        if (facts.balance !== undefined) {
          correct({ cardId, type: 'INIT', at: at(day), balance, bonus })
          return card
        }
        const bill = settleBill(book.open(simulated, 'CARD_PURCHASE', at(day)))
        const { id, name, price, bonusAmount } = type
        book.addSale(
          bill,
          createPurchaseLine([{ id, name, bonusAmount }], [inMoney(price)], { seller: createStaffShare(adviser, 'FIRST'), at: at(day) }),
        )
        bill.cardId = cardId
        simulated.card = card
        return card
      },

      buy(day: number, ...sales: ScriptedSale[]) {
        const bill = settleBill(book.open(simulated, 'CONSUME', at(day)))
        return { bill, lines: sales.map(sale => addSale(bill, sale)) }
      },

      /**
       * Adds a visit at which the customer uses each of these courses once, and takes home one unit of each of the deposited goods.
       * Returns the bill.
       */
      visit(day: number, ...assets: CustomerProperty[]) {
        const bill = settleBill(book.open(simulated, 'CONSUME', at(day)))
        const by = createStaffShare(beautician, 'SECOND')
        bill.consumeList = assets.map(asset => (asset.isDeposit === 'Y' ? till.takeOut(asset, by) : till.use(asset, by, at(day))))
        Object.assign(customer, { lastServiceTime: at(day), lastServiceBillId: bill.id })
        return bill
      },

      /** Cancels a bill and pays the money back to the card. The customer keeps courses from the bill. */
      cancelBill(bill: Bill) {
        for (const payment of bill.billPaymentList) {
          payment.status = 'CANCEL'
          if (payment.payType === 'CARD') simulated.card!.balance += payment.amount
        }
        Object.assign(bill, { status: 'CANCEL', cancelTime: bill.submitTime + hour })
      },

      repay: createDebts(salon, book, random).repay,
    }
  }
}
