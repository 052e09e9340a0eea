import { expect, it, test } from 'vitest'
import { groupByDay } from '../group-by-day'
import { withDays } from './dated-message'
import { matchesFilter } from './filters'

const sent = (id: number, sendTime: string) => ({ id, sendTime: new Date(`${sendTime}T09:00`).getTime() })

it('groups notifications by day, whether the server sends them grouped or as a list', () => {
  const pages = [
    { '2026-12-22': [{ id: 2 }], '2026-12-23': [{ id: 3 }], '2026-12-20': null },
    [sent(1, '2026-12-22'), sent(0, '2026-12-21')],
  ]
  expect(groupByDay(pages.flatMap(withDays), ({ day }) => day).map(({ day, list }) => [day, ...list.map(({ id }) => id)])).toEqual([
    ['2026-12-21', 0],
    ['2026-12-22', 2, 1],
    ['2026-12-23', 3],
  ])
})

test.each([
  ['KPI_DETAIL', 'N', 'KPI', 'N', true],
  ['KPI_DETAIL', 'Y', 'KPI', 'N', false],
  ['RANKING', 'Y', 'ALL', 'ALL', true],
  ['RANKING', 'Y', 'KPI', 'ALL', false],
] as const)('%s, read %s, is found by %s and %s: %s', (module, isRead, wanted, state, found) => {
  expect(matchesFilter({ module, isRead }, { module: wanted, isRead: state })).toBe(found)
})
