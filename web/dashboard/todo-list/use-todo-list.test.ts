import { expect, test } from 'vitest'
import { toTodoQuery, type TodoPageParams } from './use-todo-list'

const always = { orderSorts: 'asc', orderCloums: 'a.ACTION_TIME', actionTime: 'TODAY_AFTER', notNeedStatus: false, shopIds: '11' }

test.each<[TodoPageParams, 'FIRST' | 'SECOND' | 'SHOP' | 'MERCHANT', object]>([
  [{ shopId: 11, userNo: '-1' }, 'SECOND', { ...always, userNos: '-1' }],
  [{ shopId: 11, userNo: 'A1' }, 'FIRST', { ...always, userNos: 'A1', adviserNos: 'A1' }],
  [{ shopId: 11, userNo: 'B1' }, 'MERCHANT', { ...always, userNos: 'B1', beauticianNos: 'B1' }],
  [{ shopId: 11, userNo: 'A1' }, 'SHOP', { ...always, userNos: 'A1' }],
  [{ shopId: 11, userNo: '-1', actionTime: 'TODAY' }, 'SHOP', { ...always, userNos: '-1', actionTime: 'TODAY', notNeedStatus: true }],
])('%j as %s', (params, role, query) => expect(toTodoQuery(params, role)).toEqual(query))
