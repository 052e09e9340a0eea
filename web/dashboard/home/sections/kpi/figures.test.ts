import { expect, test } from 'vitest'
import { buildTiles, formatChange, formatFigure } from './figures'

const totals = {
  totalCash: 1264800,
  todayCash: 862000,
  totalConsume: 982050,
  todayConsume: -350,
  totalCustomerTimes: 28600,
  todayCustomerTimes: 1400,
  totalConsumeKpi: 500,
  todayTotalConsumeKpi: 100,
  totalWorkHoursCount: 4250,
  todayWorkHoursCount: 150,
}

test.each([
  ['nothing switched on: cash alone', {}, ['现金'], []],
  ['consumption in place of cash', { consume: true }, ['消耗'], []],
  [
    'both, and further ones in their own order',
    { workHours: true, customertimes: true, consume: true, cash: true },
    ['现金', '消耗'],
    ['客次', '项目工时'],
  ],
  ['switched off', { goods: false, consume: false }, ['现金'], []],
])('%s', (_, switches, head, more) => {
  const tiles = buildTiles(totals, switches)
  expect([tiles.head.map(tile => tile.name), tiles.more.map(tile => tile.name)]).toEqual([head, more])
})

test('each tile has the figures of its own fields', () => {
  const { head, more } = buildTiles(totals, {
    cash: true,
    consume: true,
    CustomerTimes: true,
    totalConsumeKpi: true,
    workHours: true,
    Goods: true,
  })
  expect([...head, ...more].map(({ monthNum, todayNum }) => [monthNum, todayNum])).toEqual([
    [1264800, 862000],
    [982050, -350],
    [28600, 1400],
    [0, 0],
    [500, 100],
    [4250, 150],
  ])
})

test.each([
  [345, '3', '+3'],
  [350, '4', '+4'],
  [-350, '-3', '-3'],
  [0, '0', '+0'],
  [12648000, '126,480', '+126,480'],
  [-40, '0', '0'],
])('%i hundredths read %s', (value, figure, change) => expect([formatFigure(value), formatChange(value)]).toEqual([figure, change]))
