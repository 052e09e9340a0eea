import { expect, test } from 'vitest'
import { groupByDay, todoQuery, type TodoPageParams } from './use-todo-list'

const always = { orderSorts: 'asc', orderCloums: 'a.ACTION_TIME', actionTime: 'TODAY_AFTER', notNeedStatus: false, shopIds: '11' }

test.each<[TodoPageParams, 'FIRST' | 'SECOND' | 'SHOP' | 'MERCHANT', object]>([
  [{ shopId: 11, userNo: '-1' }, 'SECOND', { ...always, userNos: '-1' }],
  [{ shopId: 11, userNo: 'A1' }, 'FIRST', { ...always, userNos: 'A1', adviserNos: 'A1' }],
  [{ shopId: 11, userNo: 'B1' }, 'MERCHANT', { ...always, userNos: 'B1', beauticianNos: 'B1' }],
  [{ shopId: 11, userNo: 'A1' }, 'SHOP', { ...always, userNos: 'A1' }],
  [{ shopId: 11, userNo: '-1', actionTime: 'TODAY' }, 'SHOP', { ...always, userNos: '-1', actionTime: 'TODAY', notNeedStatus: true }],
])('%j as %s', (params, role, query) => expect(todoQuery(params, role)).toEqual(query))

test('days stand in their order, whatever page their to-dos came on', () => {
  const at = (id: number, day: string) => ({ id, actionTime: +new Date(`${day}T10:00`) })
  const rows = [at(1, '2026-05-09'), at(2, '2026-05-08'), at(3, '2026-05-09')]
  expect(groupByDay(rows).map(({ day, list }) => [day, list.map(({ id }) => id)])).toEqual([['2026-05-08', [2]], ['2026-05-09', [1, 3]]])
})
