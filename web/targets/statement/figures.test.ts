import { expect, test } from 'vitest'
import { packEntries } from '../records/entry-days'
import type { Statement } from '../records/statement'
import { readFigures, readParts, toEntryRows, type StatementFigure } from './figures'

const now = new Date(2026, 2, 5, 10).getTime()

test('entries are grouped by day, the latest first', () => {
  const detail = [
    [2026, 3, 1],
    [2026, 3, 5],
    [2026, 3, 3],
    [2026, 3, 5],
  ].map((consumeTime, billId) => ({ billId, consumeTime }))
  const statement: Statement = { consume: { detail }, cash: { detail: [{ detail, cashGoods: { detail: detail.slice(1, 2) } }] } }
  packEntries(statement)
  const [cash, consume] = readFigures(statement, [11])
  const rowsOf = (figure?: StatementFigure) => toEntryRows(figure!.days, now).map(({ label, read }) => [label, read().billId])
  const rows = [
    ['03-05 今天', 1],
    [undefined, 3],
    ['03-03 前天', 2],
    ['03-01', 0],
  ]
  expect([cash, consume].map(rowsOf)).toEqual([rows, rows])
  expect(readParts(statement, 'cash').map(rowsOf)).toEqual([rows.slice(0, 1)])
})

test('a figure of several shops has their values in the order of their ids', () => {
  const statement = {
    customerTimes: { total: 300 },
    cash: { total: 500, detail: [{ 12: 200, 3: 300 }] },
    consume: { total: 600, detail: [{ 12: 200, 3: 400 }] },
  }
  packEntries(statement)
  const [cash, consume, times] = readFigures(statement, [12, 3])
  expect(cash).toMatchObject({
    name: '现金',
    shops: [
      { id: 3, total: 300 },
      { id: 12, total: 200 },
    ],
  })
  expect(consume!.shops).toEqual([
    { id: 3, total: 400 },
    { id: 12, total: 200 },
  ])
  expect(times).toMatchObject({
    name: '客次',
    shops: [
      { id: 3, total: undefined },
      { id: 12, total: undefined },
    ],
  })
})

test.each([
  ['no details', {}, ['开卡', '充值', '卖品', '项目']],
  ['two parts', { commissionFee: { detail: [{ cashService: { total: 5 }, cashGoods: { total: 3 }, other: {} }] } }, ['项目', '卖品']],
])('the parts of the commission with %s', (_, statement, names) => {
  expect(readParts(statement, 'commissionFee').map(({ name }) => name)).toEqual(names)
})
