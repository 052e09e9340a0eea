import { expect, test } from 'vitest'
import { formatElapsed } from './figures'

const now = 1e12
const minute = 60_000
const day = 1440 * minute

test.each([
  [undefined, ['--', '']], [now + 5, ['', '刚刚']], [now - 30_000, ['', '刚刚']], [now - 59 * minute, ['59', '分钟前']],
  [now - 23 * 60 * minute, ['23', '小时前']], [now - 29 * day, ['29', '天前']], [now - 30 * day, ['1', '月前']],
  [now - 365 * day, ['12', '月前']], [now - 390 * day, ['1', '年前']],
])('%s', (time, text) => expect(formatElapsed(time, now)).toEqual(text))
