// @vitest-environment node
import { expect, test } from 'vitest'
import type { ActionListPage, DailyActions, MonthlyVisits, SalonRecord, VisitDays } from '@/core/records/dynamics'
import type { VisitReview } from '@/core/records/review'
import { lanxin } from '../demo/people'
import { firstOf } from '../salon/table'
import { day, midnight } from '../salon/time'
import { openTestServer, owner } from '../test-server'

const { backend, ask } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const path = `/customer/${lanxin}`

const bill = salon.bills
  .where(each => each.shopId === 11 && !!each.purchaseList.length && !!each.consumeList.length && !!each.settledTime)
  .at(-1)!
const { customerId } = bill
const time = new Date(bill.submitTime)
const month = {
  startTime: new Date(time.getFullYear(), time.getMonth(), 1).getTime(),
  endTime: new Date(time.getFullYear(), time.getMonth() + 1, 1).getTime() - 1,
}
const search = { customerIds: [customerId], shopIds: [11], pageNum: 1, pageSize: 20, ...month }

test('the visits of a month are the same in all views, and match the bills', async () => {
  const bills = salon.bills.where(
    each =>
      each.customerId === customerId
      && each.status === 'NORMAL'
      && !!each.settledTime
      && each.submitTime >= month.startTime
      && each.submitTime <= month.endTime,
  )
  const days = new Set(bills.filter(each => each.consumeList.length).map(each => midnight(each.submitTime)))

  const listed = firstOf((await ask<VisitDays[]>(owner, `POST ${path}/monthly_action_detail`, search)).content)
  expect(listed.actions.map(({ actionDay }) => actionDay)).toEqual([...days].sort())
  expect(listed.actions.find(({ actionDay }) => actionDay === midnight(bill.submitTime))?.isConsume).toBe(true)
  const counted = firstOf((await ask<MonthlyVisits[]>(owner, `POST ${path}/monthly_action`, search)).content)
  expect(counted.actions).toMatchObject([{ actionTimes: days.size, isConsume: true }])

  const { actions } = firstOf((await ask<DailyActions[]>(owner, `POST ${path}/daily_action`, { ...search, typeList: ['CONSUME'] })).content)
  const purchases = bills.filter(each => each.purchaseList.length)
  expect(actions.map(({ ext }) => (ext as SalonRecord).billId)).toEqual(purchases.map(({ id }) => id))
})

test('the purchase of an exchange lists only what the customer has received', async () => {
  const exchange = salon.bills.where(
    each => each.shopId === 11 && each.isSwap === 'Y' && each.type === 'CONSUME' && each.status === 'NORMAL',
  )[0]!
  const period = { startTime: exchange.submitTime, endTime: exchange.submitTime }
  const { actions } = firstOf(
    (
      await ask<DailyActions[]>(owner, `POST ${path}/daily_action`, {
        ...search,
        ...period,
        customerIds: [exchange.customerId],
        typeList: ['CONSUME'],
      })
    ).content,
  )
  const { items, amount } = actions.map(({ ext }) => ext as SalonRecord).find(({ billId }) => billId === exchange.id)!
  const received = exchange.purchaseList.filter(({ swapType }) => swapType === 'IN')
  expect(items!.map(({ item }) => item![0]!.name)).toEqual(received.map(({ item }) => item[0]!.name))
  expect(amount).toBe(exchange.purchaseList.reduce((sum, line) => sum + line.amount, 0))
})

test('the list of a customer’s actions is limited by state and period, and counts all of its types', async () => {
  const today = midnight(Date.now())
  for (const days of [-1, 0, 1]) {
    await ask(owner, `POST ${path}/action`, { type: 'CALL', shopId: 11, actionTime: today + days * day, customerId, remark: [`${days}`] })
  }
  const list = async (actionStatusList: string) => {
    const period = { startTs: String(today - day), endTs: String(today + day) }
    const query = new URLSearchParams({
      customerId: String(customerId),
      shopId: '11',
      actionStatusList,
      pageNum: '1',
      pageSize: '1',
      ...period,
    })
    return ask<ActionListPage>(owner, `GET ${path}/action/list?${query}`)
  }
  const open = await list('unfinished')
  expect(open.count).toBe(open.content.typeNumList.reduce((sum, { num }) => sum + num, 0))
  expect(open.content.typeNumList).toContainEqual({ type: 'CALL', num: 2 })
  expect(open.content.data).toHaveLength(1)
  expect((await list('expired')).content.data).toMatchObject([{ status: '已过期', typeName: '电话' }])
  expect((await list('misspelt')).code).toBe('INVALID_PARAMS')
})

test('a good review is a record of its day, and its detail can be opened', async () => {
  const review = salon.assessments.where(each => !each.eventId && each.shopId === 11).at(-1)!
  const from = midnight(review.assessmentTime)
  const reviewed = { customerIds: [review.customerId], shopIds: [11], startTime: from, endTime: from + day - 1, typeList: ['ASSESSMENT'] }
  const { actions } = firstOf((await ask<DailyActions[]>(owner, `POST ${path}/daily_action`, { ...search, ...reviewed })).content)
  const { content } = await ask<VisitReview>(owner, `GET ${path}/assessment_detail?id=${firstOf(actions).assessmentId}`)
  expect(content.assessmentDetail).toEqual(review.assessmentDetail)
})
