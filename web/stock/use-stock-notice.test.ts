import { expect, test } from 'vitest'
import { describeExpiry } from './use-stock-notice'

const now = new Date(2026, 2, 9, 15).getTime()
const onDay = (days: number) => new Date(2026, 2, 9 + days).getTime()

test.each([
  ['STOCK_EXPIRING', 1, '2天后过期', 'warn'],
  ['STOCK_EXPIRING', 0, '1天后过期', 'warn'],
  ['STOCK_EXPIRING', 30, '31天后过期', undefined],
  ['an expiring notice that is opened late', -2, '已过期2天', 'bad'],
  ['STOCK_EXPIRED', -1, '已过期1天', 'bad'],
  ['STOCK_EXPIRED', -29, '已过期29天', 'bad'],
  ['STOCK_EXPIRED', -30, '已过期30天', undefined],
])('%s, %i days from today: %s', (name, days, value, tone) => {
  const code = name === 'STOCK_EXPIRED' ? name : 'STOCK_EXPIRING'
  expect(describeExpiry({ code, invalidTime: onDay(days) }, now)).toEqual({ value, tone })
})
