// @vitest-environment node
import { expect, test } from 'vitest'
import type { TodoRow } from '@/core/calls/todos'
import type { ActionDetail } from '@/core/records/action-detail'
import type { Customer } from '@/core/records/customer'
import type { DailyActions } from '@/core/records/dynamics'
import { lanxin } from '../demo/people'
import type { DatedAction } from '../salon/records'
import { firstOf, take } from '../salon/table'
import { day, midnight } from '../salon/time'
import { adviser, beautician, openTestServer, owner } from '../test-server'

const { backend, ask } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const path = `/customer/${lanxin}`
const today = midnight(Date.now())

const todos = async (person: typeof owner, query: object) =>
  ask<(TodoRow & DatedAction)[]>(person, `GET ${path}/todo?${new URLSearchParams({ shopIds: '11', pageSize: '500', ...query })}`)
const customer = firstOf(salon.customers.where(each => each.shopId === 11 && each.distributionUserNo === '101' && each.isInvalid === 'N'))
const add = (more: object) =>
  ask<DatedAction[]>(owner, `POST ${path}/action`, { type: 'CALL', shopId: 11, actionTime: today, customerId: customer.id, ...more })

test('to-dos are filtered by day and employee, and sorted', async () => {
  const due = { actionStatus: 'UNFINISHED', orderCloums: 'a.ACTION_TIME' }
  const { content: all, count } = await todos(owner, { ...due, actionTime: 'TODAY_AFTER' })
  expect(all.length).toBe(count)
  expect(all.every(each => each.actionTime >= today && each.name && each.customerId)).toBe(true)
  expect(all.map(each => each.actionTime)).toEqual(all.map(each => each.actionTime).sort((a, b) => a - b))

  const own = await todos(owner, { ...due, actionTime: 'TODAY_AFTER', userNos: '201' })
  expect(own.count).toBe((await todos(beautician, { ...due, actionTime: 'TODAY_AFTER', userNos: '201' })).count)
  expect(own.count).toBeLessThan(count!)
  const tomorrow = await todos(owner, { ...due, actionTime: 'TODAY_AFTER', beforDate: today + day })
  expect(tomorrow.count).toBe(all.filter(each => each.actionTime === today + day).length)
})

test('a finished to-do leaves the home page and can’t be finished again', async () => {
  const { content: due, count } = await todos(adviser, { actionStatus: 'UNFINISHED', actionTime: 'TODAY' })
  const first = firstOf(due)
  const finish = (person: typeof owner, feedback: string) =>
    ask(person, `PATCH ${path}/action/${first.id}`, { remark: first.remark, feedback, actionStatus: 'FINISHED' })
  expect((await finish(adviser, '已约好周五')).code).toBe('SUCCESS')
  expect((await finish(adviser, '已约好周六')).code).toBe('SUCCESS')
  expect((await finish(owner, '没有联系上')).code).toBe('ACTION_FINISHED')
  expect((await todos(adviser, { actionStatus: 'UNFINISHED', actionTime: 'TODAY' })).count).toBe(count! - 1)
  const { content } = await ask<ActionDetail>(owner, `GET ${path}/action/${first.id}`)
  expect(content.customerAction).toMatchObject({ feedback: '已约好周六', finishUser: adviser.name })
})

test('a series is deleted from today on', async () => {
  const rule = { cycles: 3, day: 7, remark: ['问候'] }
  const [first, second, third] = take((await add(rule)).content, 3)
  expect([second, third].map(({ serialTimes, actionTime }) => [serialTimes, actionTime])).toEqual([
    [2, midnight(today, 7)],
    [3, midnight(today, 14)],
  ])

  salon.actions.get(first.id)!.actionTime = midnight(today, -1)
  await ask(owner, `DELETE ${path}/action/${second.id}?batchSerial=${first.batchSerial}`)
  expect([first, second, third].map(({ id }) => salon.actions.has(id))).toEqual([true, false, false])

  const [open, later] = take((await add(rule)).content, 2)
  await ask(owner, `DELETE ${path}/action/${open.id}`)
  const remove = async () => (await ask(owner, `DELETE ${path}/action/${open.id}?batchSerial=${open.batchSerial}`)).code
  expect([await remove(), salon.actions.has(later.id), await remove()]).toEqual(['SUCCESS', false, 'NOT_FOUND'])
})

test('a batch is for listed customers, for all that a search finds, or for all except some', async () => {
  const search = { shopIds: [11], stageCodes: ['MEMBER'] }
  const { content: found } = await ask<Customer[]>(adviser, `POST ${path}/customer/search_new`, search)
  const ids = found.map(({ id }) => id).sort()
  expect(ids.length).toBeGreaterThan(3)
  const reached = async (remark: string, target: object) => {
    const body = { type: 'GREETING', shopId: 11, actionTime: today + day, remark: [remark], ...target }
    const { code } = await ask(adviser, `POST ${path}/customer_action_batch/`, body)
    return code === 'SUCCESS'
      ? salon.actions
          .where(each => each.remark[0] === remark)
          .map(each => each.customerId)
          .sort()
      : code
  }
  expect(await reached('all', { isAll: 'Y', stageCodes: ['MEMBER'] })).toEqual(ids)
  expect(await reached('but some', { shopIds: '11', stageCodes: 'MEMBER', excludeCustomerIds: ids.slice(0, 2) })).toEqual(ids.slice(2))
  expect(await reached('named', { customerIds: ids.slice(1, 3) })).toEqual(ids.slice(1, 3))
  expect(await reached('misspelt', { isAll: 'Y', tag: ['QUIET'] })).toBe('INVALID_PARAMS')
  const another = firstOf(salon.customers.where(each => each.distributionUserNo === '102' && each.shopId === 11))
  expect(await reached('not hers', { customerIds: [ids[0], another.id] })).toBe('AUTHORITY_FAIL')

  // To-dos that were added together, with a common remark.
  const together = salon.actions.where(each => each.remark[0] === 'all')
  const { id, batchCreateSerial } = firstOf(together)
  await ask(owner, `PATCH ${path}/action/${id}`, { remark: ['together'], batchCreateSerial, shopId: 11 })
  expect(together.every(each => each.remark[0] === 'together')).toBe(true)
})

test('a customer’s visits and purchases are among the to-dos of the day', async () => {
  const bill = salon.bills
    .where(each => each.shopId === 11 && !!each.purchaseList.length && !!each.consumeList.length && !!each.settledTime)
    .at(-1)!
  const time = midnight(bill.submitTime)
  const { actions } = firstOf(
    (
      await ask<DailyActions[]>(owner, `POST ${path}/daily_action`, {
        customerIds: [bill.customerId],
        shopIds: [11],
        startTime: time,
        endTime: time + day - 1,
        pageNum: 1,
        pageSize: 20,
      })
    ).content,
  )
  expect(actions.map(({ type }) => type)).toEqual(expect.arrayContaining(['CONSUME', 'SERVICE', 'RESERVATION']))
  const visit = actions.find(({ type }) => type === 'SERVICE')!
  const { content } = await ask<ActionDetail>(owner, `GET ${path}/action/${visit.id}`)
  expect(content.customerAction!.ext).toMatchObject({ billId: bill.id })
  expect((await ask(owner, `PATCH ${path}/action/${visit.id}`, { feedback: 'x', actionStatus: 'FINISHED' })).code).toBe('NOT_FOUND')
})
