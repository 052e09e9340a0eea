import type { EntryFigure, PartName, SplitFigure, Statement, StatementEntry, StatementLine } from '@/targets/records/statement'
import type { EpochMs, Id } from '@/core/wire'
import { addUp, commissionRate, inHundredths, isBillOfPeriod, isCredited, manualRate, roundToYuan } from '../../salon/figures'
import type { Bill, ConsumeLine } from '../../salon/records'
import type { Salon } from '../../salon/salon'
import { findResults, roundShares, type Result, type ResultScope } from './results'

export interface StatementScope extends ResultScope {
  shopIds: Id[]
  departmentNo?: string
  hidesEmptyBills?: boolean
  /** Whether to include the chosen employees' work in other shops. */
  includesOtherShops?: boolean
}

type Credit = Pick<ConsumeLine, 'billUserList'>

const cashParts: PartName[] = ['cashCardPur', 'cashCardRec', 'cashGoods', 'cashService']
const cardParts: PartName[] = ['cardGoods', 'cardService']
const goodsParts: PartName[] = ['bonus', 'card', 'cash', 'other']

function dateOf(time: EpochMs): [year: number, month: number, day: number] {
  const date = new Date(time)
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()]
}

/** Returns a shop's figures for a period. Amounts are in fen, counts and working hours in hundredths. */
function totalsOf(bills: Bill[], { from, until, userIds, positions }: ResultScope, shopId: Id) {
  const { workMinutes, ...figures } = inHundredths(addUp(bills, { from, until, userIds, positions, shopId }))
  return { ...figures, totalConsumeKpi: figures.consume + figures.goods, workHours: Math.round((workMinutes / 60) * 100) }
}
type Totals = ReturnType<typeof totalsOf>

/**
 * Returns copies of the period's bills with the work of the chosen employees in shops that aren't in `scope.shopIds`. Each copy has the
 * `shopId` of the employees' own shop, so that the work counts there.
 */
function findHelpElsewhere({ bills }: Salon, scope: StatementScope): Bill[] {
  const { shopIds } = scope
  /** Returns the shop of the first chosen employee who is credited, so that work shared by several shops counts only once. */
  const findHelperShop = ({ billUserList }: Credit) =>
    billUserList.find(share => isCredited([share], scope) && shopIds.includes(share.userShopId!))?.userShopId

  return bills
    .where(bill => !shopIds.includes(bill.shopId) && isBillOfPeriod(bill, scope))
    .flatMap(bill => {
      const credits = [...bill.purchaseList.flatMap(({ billExtList }) => billExtList), ...bill.consumeList]
      const helpedShops = new Set(credits.map(findHelperShop))
      return shopIds
        .filter(id => helpedShops.has(id))
        .map(shopId => {
          const isOwn = (credit: Credit) => findHelperShop(credit) === shopId
          const purchaseList = bill.purchaseList.map(line => ({ ...line, billExtList: line.billExtList.filter(isOwn) }))
          return { ...bill, shopId, purchaseList, consumeList: bill.consumeList.filter(isOwn) }
        })
    })
}

/**
 * Returns the figures of a period with their details: the bills behind each figure or, if there are several shops, the value for each
 * shop.
 */
export function createStatement(salon: Salon, scope: StatementScope): Statement {
  const { shopIds, departmentNo, hidesEmptyBills, includesOtherShops } = scope
  const bills = [
    ...salon.bills.where(({ shopId }) => shopIds.includes(shopId)),
    ...(includesOtherShops ? findHelpElsewhere(salon, scope) : []),
  ].filter(({ departmentList }) => !departmentNo || departmentList.includes(departmentNo))
  const totals = new Map(shopIds.map(id => [id, totalsOf(bills, scope, id)]))
  const sumOf = (key: keyof Totals) => [...totals.values()].reduce((sum, figures) => sum + figures[key], 0)
  const results = findResults(bills, scope)

  const toCustomerEntry = ({ bill, at }: Result): StatementEntry => {
    const { name, shopId, departmentNo, stage, classifyCode, classifySubCode, classifyThdCode } = salon.customers.get(bill.customerId)!
    return {
      customerId: bill.customerId,
      name,
      shopId,
      departmentNo,
      stage,
      classifyCode,
      classifySubCode,
      classifyThdCode,
      billId: bill.id,
      consumeTime: dateOf(at),
    }
  }
  const describeLine = ({ line, value }: Result): StatementLine => ({
    itemName: line.item.map(({ name }) => name).join('+'),
    itemType: line.itemType,
    isUnLimitTimes: line.isUnLimitTimes,
    num: line.num,
    kpi: value,
  })

  function groupByBill(found: Result[]): StatementEntry[] {
    const entries = new Map<string, StatementEntry & { total: number; detail: StatementLine[] }>()
    for (const result of found) {
      const key = [result.bill.id, dateOf(result.at), result.isRepayment === 'Y'].join()
      const entry = entries.get(key) ?? { ...toCustomerEntry(result), isRepayment: result.isRepayment, total: 0, detail: [] }
      entry.total += result.value
      entry.detail.push(describeLine(result))
      entries.set(key, entry)
    }
    return [...entries.values()].filter(({ total }) => total || !hidesEmptyBills)
  }
  const toLines = (found: Result[]): StatementEntry[] => found.map(result => ({ ...toCustomerEntry(result), ...describeLine(result) }))

  const shopValues = (key: keyof Totals) => Object.fromEntries(shopIds.map(id => [id, totals.get(id)![key]]))
  const isOneShop = shopIds.length === 1

  const createEntryFigure = (key: keyof Totals, entries: () => StatementEntry[]): EntryFigure => ({
    total: sumOf(key),
    detail: isOneShop ? entries() : [shopValues(key)],
  })

  /**
   * Returns the total of a figure and, for a single shop, the bills behind it, also for each of `parts`. If the user hides employees from
   * other shops, only the total of the whole figure still includes their work.
   */
  function splitFigure(key: keyof Totals, found: Result[], parts: PartName[]): SplitFigure {
    if (!isOneShop) return { total: sumOf(key), detail: [shopValues(key)] }
    const split = Object.fromEntries(
      parts.map(part => {
        const own = found.filter(each => each.part === part)
        return [part, { total: own.reduce((sum, { value }) => sum + value, 0), detail: groupByBill(own) }]
      }),
    )
    return { total: sumOf(key), detail: found.length ? [{ detail: groupByBill(found), ...split }] : [] }
  }

  const firstVisits = [...new Map([...results.visits].reverse().map(visit => [visit.bill.customerId, visit])).values()].reverse()
  return {
    cash: splitFigure('cash', results.cash, cashParts),
    consume: createEntryFigure('consume', () => groupByBill(results.consume)),
    card: splitFigure('card', results.card, cardParts),
    customerCount: createEntryFigure('customerCount', () => toLines(firstVisits)),
    customerTimes: createEntryFigure('customerTimes', () => toLines(results.visits)),
    customerDevelop: createEntryFigure('customerDevelop', () => toLines(results.visits.filter(({ bill }) => bill.isNewCustomer === 'Y'))),
    customerHold: createEntryFigure('customerHold', () => toLines(results.visits.filter(({ bill }) => bill.isNewMember === 'Y'))),
    propertyCount: createEntryFigure('propertyCount', () => toLines(results.services)),
    commissionFee: splitFigure('commissionFee', roundShares(results.cash, commissionRate, roundToYuan), cashParts),
    manualFee: createEntryFigure('manualFee', () => groupByBill(roundShares(results.consume, manualRate, roundToYuan))),
    goods: splitFigure('goods', results.goods, goodsParts),
    totalConsumeKpi: createEntryFigure('totalConsumeKpi', () => groupByBill([...results.consume, ...results.goods])),
    workHours: createEntryFigure('workHours', () =>
      toLines(roundShares(results.hours, 1, Math.round)).map(({ kpi, ...line }) => ({ ...line, kpi, workHours: kpi })),
    ),
  }
}
