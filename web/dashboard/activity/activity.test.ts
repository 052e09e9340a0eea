import { expect, it, test } from 'vitest'
import { groupByDay, withDays } from './by-day'
import { passes } from './filters'

const sent = (id: number, sendTime: string) => ({ id, sendTime: new Date(`${sendTime}T09:00`).getTime() })

it('puts messages under their days, the newest first, whether they come by day or as a list', () => {
  const pages = [
    { '2026-12-22': [{ id: 2 }], '2026-12-23': [{ id: 3 }], '2026-12-20': null },
    [sent(1, '2026-12-22'), sent(0, '2026-12-21')],
  ]
  expect(groupByDay(pages.flatMap(withDays)).map(({ day, list }) => [day, ...list.map(({ id }) => id)]))
    .toEqual([['2026-12-23', 3], ['2026-12-22', 2, 1], ['2026-12-21', 0]])
})

test.each([
  ['KPI_DETAIL', 'N', 'KPI', 'N', true],
  ['KPI_DETAIL', 'Y', 'KPI', 'N', false],
  ['RANKING', 'Y', 'ALL', 'ALL', true],
  ['RANKING', 'Y', 'KPI', 'ALL', false],
] as const)('%s, read %s, is found by %s and %s: %s', (module, isRead, wanted, state, found) => {
  expect(passes({ module, isRead }, { module: wanted, isRead: state })).toBe(found)
})
