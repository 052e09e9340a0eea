import { expect, test } from 'vitest'
import { periodOf } from '@/core/format/dates'
import type { CustomerAction } from '@/core/records/action'
import { calendarRankingState, calendarState, cellState, rankingState, sortActions } from './states'

const today = periodOf('day', '2026-12-24 10:00')
const days = { past: '2026-12-23T18:00', today: '2026-12-24T09:00', future: '2026-12-25T00:00' }

function action(type: string, day: keyof typeof days, actionStatus: string, status?: string) {
  return { id: 1, type, actionTime: +new Date(days[day]), actionStatus, ext: { status } } as unknown as CustomerAction
}

test.each<[string, CustomerAction, string[]]>([
  // order and colour in the table; order and colour in the calendar
  ['an overdue call', action('CALL', 'past', 'UNFINISHED'), ['overdue', 'overdue', 'overdue', 'overdue']],
  ['a call due earlier today', action('CALL', 'today', 'UNFINISHED'), ['due', 'due', 'due', 'due']],
  ['a planned call', action('CALL', 'future', 'UNFINISHED'), ['normal', 'normal', 'normal', 'normal']],
  ['a call finished before its day', action('CALL', 'future', 'FINISHED'), ['normal', 'finished', 'finished', 'finished']],
  ['a past visit', action('SERVICE', 'past', 'FINISHED'), ['normal', 'normal', 'normal', 'normal']],
  ['a missed booking', action('RESERVATION', 'past', 'FINISHED', 'EXPIRED'), ['overdue', 'overdue', 'finished', 'overdue']],
  ['a coming booking', action('RESERVATION', 'future', 'FINISHED', 'NORMAL'), ['normal', 'normal', 'finished', 'normal']],
  [
    'a booking whose customer came',
    action('RESERVATION', 'past', 'UNFINISHED', 'SETTLED'),
    ['finished', 'finished', 'overdue', 'finished'],
  ],
])('%s', (_, given, states) =>
  expect([rankingState, cellState, calendarRankingState, calendarState].map(stateOf => stateOf(given, today))).toEqual(states),
)

test('what has to be done comes first, then the oldest', () => {
  const given = [
    { ...action('CALL', 'today', 'FINISHED'), id: 1 },
    { ...action('SERVICE', 'today', 'FINISHED'), id: 4 },
    { ...action('CONSUME', 'today', 'FINISHED'), id: 3 },
    { ...action('SMS', 'today', 'UNFINISHED'), id: 5 },
  ]
  expect(sortActions(given, rankingState, today).map(({ id }) => id)).toEqual([5, 3, 4, 1])
})
