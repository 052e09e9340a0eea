import { expect, test } from 'vitest'
import type { KpiTotals } from '@/core/records/kpi'
import type { EntryFigure, SplitFigure, Statement, StatementEntry } from '@/targets/records/statement'
import { createStaffShare } from '../../salon/bill-lines'
import { firstOf, take } from '../../salon/table'
import { adviser, beautician, headOffice, openTestServer, owner } from '../../test-server'

const { ask, backend } = await openTestServer()
const [salon, shopId] = [...backend.salons.values()].flatMap(salon =>
  salon.staff.where(({ mobile }) => mobile === owner.mobile).map(staff => [salon, staff.shopId!] as const),
)[0]!
const now = new Date()
const month = new Date(now.getFullYear(), now.getMonth()).getTime()
const lastMonth = new Date(now.getFullYear(), now.getMonth() - 1).getTime()

async function getStatement(person: typeof owner, { startTs = month, endTs = Date.now(), ...more }: Record<string, string | number> = {}) {
  const query = new URLSearchParams(
    Object.entries({ startTs, endTs, shopIdList: shopId, ...more }).map(([name, value]) => [name, String(value)]),
  )
  const { content } = await ask<Statement[]>(person, `GET /cashier/${salon.id}/daily_kpi_flow?${query}`)
  return content[0]!
}

const homeFields: Record<keyof Statement, string> = {
  cash: 'totalCash',
  consume: 'totalConsume',
  card: 'totalCard',
  customerCount: 'totalCustomerCount',
  customerTimes: 'totalCustomerTimes',
  customerDevelop: 'totalCustomerDevelop',
  customerHold: 'totalCustomerHold',
  propertyCount: 'totalPropertyCount',
  commissionFee: 'totalCommissionFee',
  manualFee: 'totalManualFee',
  goods: 'totalGoods',
  totalConsumeKpi: 'totalConsumeKpi',
  workHours: 'totalWorkHoursCount',
}

test.each([
  ['an owner', owner],
  ['an adviser', adviser],
  ['a beautician', beautician],
])('%s finds the figures of the home page', async (_, person) => {
  const home = (await ask<KpiTotals>(person, `GET /cashier/${salon.id}/user_kpi/total?shopIdList=${shopId}`)).content
  const statement = await getStatement(person)
  expect(Object.fromEntries(Object.entries<EntryFigure | SplitFigure>({ ...statement }).map(([key, { total }]) => [key, total]))).toEqual(
    Object.fromEntries(Object.entries(homeFields).map(([key, field]) => [key, home[field]])),
  )
})

const sum = (entries: StatementEntry[] = []) => entries.reduce((all, { total, kpi }) => all + (total ?? kpi ?? 0), 0)

test('the bills behind each figure add up to it, and so do its parts', async () => {
  const statement = await getStatement(owner, { startTs: lastMonth, endTs: month - 1 })
  for (const key of ['cash', 'card', 'commissionFee', 'goods'] as const) {
    const { total, detail } = statement[key] as SplitFigure
    const { detail: bills, ...parts } = detail![0]!
    expect(sum(bills), key).toBe(total)
    expect(sum(Object.values(parts) as StatementEntry[]), `parts of ${key}`).toBe(total)
    expect(total, key).toBeGreaterThan(0)
  }
  const { cash, card, commissionFee, goods, ...others } = statement
  for (const [key, { total, detail }] of Object.entries(others as Record<string, EntryFigure>)) expect(sum(detail), key).toBe(total)
})

test('a chosen employee’s work in other shops is included, unless it is hidden', async () => {
  const period = { startTs: lastMonth, endTs: month - 1 }
  const helper = salon.staff.where(
    ({ id, shopId: home, levels }) =>
      levels.length === 1
      && salon.bills
        .where(bill => bill.shopId !== home && bill.status === 'NORMAL' && bill.submitTime >= lastMonth && bill.submitTime < month)
        .some(({ consumeList }) => consumeList.some(({ billUserList }) => billUserList.some(({ userId }) => userId === id))),
  )[0]!
  const query = { ...period, shopIdList: helper.shopId!, positionUserList: `${helper.levels[0]!.positionNo}_${helper.id}` }
  const [all, own] = [await getStatement(headOffice, query), await getStatement(headOffice, { ...query, isToOtherShopVisible: 'Y' })]
  expect(all.consume!.total).toBeGreaterThan(own.consume!.total!)
  expect(sum(all.consume!.detail)).toBe(all.consume!.total)
})

test('employees of two shops who helped with the same bill of a third shop each count for their own shop', async () => {
  const [first, second, third] = take(salon.shops, 3)
  const helpers = [first, second].map(({ id }) => firstOf(salon.staff.where(each => each.shopId === id && each.levels.length === 1)))
  const query = {
    startTs: lastMonth,
    endTs: month - 1,
    shopIdList: `${first.id},${second.id}`,
    positionUserList: helpers.map(({ id, levels }) => `${levels[0]!.positionNo}_${id}`).join(),
  }
  const readShops = async () => {
    const { consume } = await getStatement(headOffice, query)
    return [first, second].map(({ id }) => (consume!.detail as unknown as Record<number, number>[])[0]![id]!)
  }
  const before = await readShops()
  const bill = firstOf(
    salon.bills.where(
      each =>
        each.shopId === third.id
        && each.status === 'NORMAL'
        && !!each.settledTime
        && each.submitTime >= lastMonth
        && each.submitTime < month
        && each.consumeList.length > 0
        && each.consumeList.every(({ billUserList }) => billUserList.every(({ userId }) => !helpers.some(({ id }) => id === userId))),
    ),
  )
  const used = firstOf(bill.consumeList)
  const shares = helpers.map(staff => createStaffShare(staff, staff.levels[0]!.positionNo))
  // The last service is shared by both employees, and counts only once.
  bill.consumeList = [
    { ...used, worth: 100, billUserList: [shares[0]!] },
    { ...used, worth: 2000, billUserList: [shares[1]!] },
    { ...used, worth: 30_000, billUserList: shares },
  ]
  expect((await readShops()).map((value, place) => value - before[place]!)).toEqual([30_100, 2000])
})

test('an adviser’s own day contains the same as for the owner, without the work of the adviser’s group', async () => {
  const { id } = salon.staff.where(({ mobile }) => mobile === adviser.mobile)[0]!
  const query = { startTs: lastMonth, endTs: month - 1, positionUserList: `FIRST_${id}`, isOwnWork: 'Y', isToOtherShopVisible: 'Y' }
  const { consume } = await getStatement(adviser, query)
  expect(consume).toEqual((await getStatement(owner, query)).consume)
  expect(consume!.total).toBeLessThan((await getStatement(adviser, { ...query, isOwnWork: 'N' })).consume!.total!)
})

test('of employees with two positions, only the work in the chosen ones is counted, also with others', async () => {
  const both = firstOf(salon.staff.where(each => each.levels.length > 1))
  const other = firstOf(salon.staff.where(each => each.shopId === both.shopId && each.levels.length === 1))
  const readConsume = async (...positions: string[]) => {
    const query = { startTs: lastMonth, endTs: month - 1, shopIdList: both.shopId!, positionUserList: positions.join() }
    return (await getStatement(headOffice, query)).consume!.total!
  }
  const bill = firstOf(
    salon.bills.where(
      each =>
        each.shopId === both.shopId
        && each.status === 'NORMAL'
        && !!each.settledTime
        && each.submitTime >= lastMonth
        && each.submitTime < month
        && each.consumeList.length > 0,
    ),
  )
  const otherWork = `${other.levels[0]!.positionNo}_${other.id}`
  const choices = [[`FIRST_${both.id}`], [`SECOND_${both.id}`], [`FIRST_${both.id}`, `SECOND_${both.id}`]]
  const readAll = () => Promise.all(choices.map(positions => readConsume(otherWork, ...positions)))
  const before = await readAll()
  const used = firstOf(bill.consumeList)
  bill.consumeList.push({ ...used, worth: 100, billUserList: [createStaffShare(both, 'FIRST')] })
  bill.consumeList.push({ ...used, worth: 2000, billUserList: [createStaffShare(both, 'SECOND')] })
  expect((await readAll()).map((value, place) => value - before[place]!)).toEqual([100, 2000, 2100])
})

test('the total of an adviser’s group is that of its chosen members without their work in other shops', async () => {
  const { groupNo } = salon.staff.where(({ mobile }) => mobile === adviser.mobile)[0]!
  const members = salon.staff.where(each => each.groupNo === groupNo).map(({ id, levels }) => `${levels[0]!.positionNo}_${id}`)
  const period = { startTs: lastMonth, endTs: month - 1 }
  const chosen = { ...period, positionUserList: members.join(), isOwnWork: 'Y' }
  const total = await getStatement(adviser, period)
  expect(await getStatement(adviser, { ...chosen, isToOtherShopVisible: 'Y' })).toEqual(total)
  expect((await getStatement(adviser, chosen)).consume!.total).toBeGreaterThan(total.consume!.total!)
})

test('for several shops each figure has the value of every shop', async () => {
  const shopIds = salon.shops.slice(0, 2).map(({ id }) => id)
  const { cash } = await getStatement(headOffice, { shopIdList: shopIds.join() })
  expect(shopIds.reduce((all, id) => all + cash!.detail![0]![id]!, 0)).toBe(cash!.total)
})
