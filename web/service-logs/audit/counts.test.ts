import { expect, it } from 'vitest'
import { toBookingTable, toLogTable, toTodoTable } from './counts'

const shown = (figures: { name: string; value: unknown }[]) => figures.map(({ name, value }) => `${name} ${String(value)}`).join(', ')

it('to-dos and their rates, however the server writes them', () => {
  const { figures, rows } = toTodoTable({
    count: { finishedCountRate: '43%', totalCountNum: '7', newCountNum: 'null', finishedCountNum: 3, unFinishedCountNum: '4' },
    data: [{ userNo: '1', userName: '许诺', totalNum: 7, finishedNum: '3', unFinishedNum: 4 }, { userNo: '2' }],
  })
  expect(shown(figures)).toBe('总数 7, 新增数 0, 已完成 3, 未完成 4, 完成率 43%')
  expect(rows).toMatchObject([
    { userName: '许诺', newNum: 0, finishedRate: '43%' },
    { userName: '', totalNum: 0, finishedRate: '0%' },
  ])
  expect(shown(toTodoTable().figures)).toBe('总数 0, 新增数 0, 已完成 0, 未完成 0, 完成率 0%')
})

it('appointments keep their columns, whatever else a row has', () => {
  const { rows } = toBookingTable({
    data: [{ userId: 3, userName: '许诺', total: 4, ...{ unServationNum: 2 }, app: 1, reservationServiceRate: 50 }],
  })
  expect(rows).toEqual([
    {
      userName: '许诺',
      userId: 3,
      userNo: undefined,
      total: 4,
      app: 1,
      minipro: 0,
      pc: 0,
      reservationServiceNum: 0,
      reservationServiceRate: '50%',
    },
  ])
})

it('logs: the sum first, then visits and what is missing, then templates, those without a log last', () => {
  const count = [
    ['FACE', 2],
    ['ALL', 3],
    ['BODY', 1],
    ['CUSTOMER_TIMES', 5],
  ].map(([logTplCode, n]) => ({ logTplCode: String(logTplCode), logTplName: String(logTplCode), count: Number(n) }))
  const detailList = [
    { logTplCode: 'notFilledNum', logTplName: '', count: 2 },
    { logTplCode: 'FACE', logTplName: '' },
  ]
  const templates = [
    { code: 'FACE', title: '面部' },
    { code: 'FEET', title: '足部' },
  ]

  const { figures, counts, rows } = toLogTable({ count, data: [{ userId: 3, userNo: '7', detailList }] }, templates)
  expect(counts.map(({ name }) => name).join()).toBe('ALL,CUSTOMER_TIMES,跨店填写日志数,未填写日志数,FACE,BODY,足部')
  expect(shown(figures)).toBe('ALL 3, CUSTOMER_TIMES 5, FACE 2, BODY 1, 足部 0')
  expect(rows).toMatchObject([{ userNo: '7', ALL: 0, notFilledNum: 2, FACE: 0, FEET: 0 }])
  expect(shown(toLogTable({}, templates).figures)).toBe('总数 0, 面部 0, 足部 0')
  expect(toLogTable().counts).toEqual([])
})
