import { beforeEach, expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { provideStandIns } from '@/core/test-services'
import { presetRange, type DatePreset } from './presets'
import { useDateChoice, type DateRules } from './use-date-choice'

const error = vi.fn()

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-10T12:00:00'), toFake: ['Date'] })
  error.mockClear()
  provideStandIns({ message: { error } })
})

function createChoice(rules: Partial<DateRules>) {
  const choice = useDateChoice(
    reactive({
      type: 'date',
      canCancel: true,
      maxDays: 0,
      mustHave: true,
      current: '2026/03/05',
      ...rules,
    } as DateRules),
  )
  choice.restoreChoice()
  return choice
}

const range = { range: true }

it.each<[string, Partial<DateRules>, string[], string[]]>([
  ['a tap replaces the chosen day', {}, ['2026/03/07'], ['2026/03/07']],
  ['a second tap clears the day', {}, ['2026/03/05'], []],
  ["a required day can't be cleared", { canCancel: false }, ['2026/03/05'], ['2026/03/05']],
  [
    'a range tapped from its end, over a leap day',
    range,
    ['2026/03/05', '2024/03/01', '2024/02/28'],
    ['2024/02/28', '2024/02/29', '2024/03/01'],
  ],
  ['a tap after a complete range starts a new one', range, ['2026/03/06', '2026/03/20'], ['2026/03/20']],
  ['past days are disabled', { noPast: true }, ['2026/03/09'], ['2026/03/10']],
  ['future days are disabled', { noFuture: true }, ['2026/03/11'], ['2026/03/05']],
  ['the marked month is confirmed', { type: 'dateOfMonth' }, [], ['2026/03']],
  ['past months are disabled', { type: 'dateOfMonth', noPast: true }, ['2026/02'], ['2026/03']],
])('%s', (_, rules, taps, days) => {
  const { chooseDate, confirmChoice } = createChoice(rules)
  taps.forEach(chooseDate)
  expect(confirmChoice()).toEqual(days)
})

it('rejects a day that has passed while the picker was open', () => {
  const { chooseDate, confirmChoice } = createChoice({ noPast: true, current: undefined })
  vi.setSystemTime(new Date('2026-03-11T00:01:00'))
  expect(confirmChoice()).toBeUndefined()
  expect(error).toHaveBeenCalledWith('所选日期已过，请重新选择')
  chooseDate('2026/03/11')
  expect(confirmChoice()).toEqual(['2026/03/11'])
})

it('replaces past days by today when it opens again', () => {
  const { restoreChoice, confirmChoice } = createChoice({ noPast: true, current: undefined })
  expect(confirmChoice()).toEqual(['2026/03/10'])
  vi.setSystemTime(new Date('2026-03-11T08:00:00'))
  restoreChoice()
  expect(confirmChoice()).toEqual(['2026/03/11'])
  expect(createChoice({ ...range, noPast: true, current: { start: '2026/03/09', end: '2026/03/12' } }).confirmChoice()).toEqual([
    '2026/03/11',
    '2026/03/12',
  ])
})

it.each([
  [31, '2026/04/05', ''],
  [31, '2026/04/06', '最多选择1个月查询'],
  [7, '2026/03/13', '最多选择7天查询'],
])('a range of at most %i days to %s', (maxDays, last, refusal) => {
  const { chooseDate, confirmChoice } = createChoice({ ...range, maxDays })
  chooseDate(last)
  expect(!confirmChoice()).toBe(!!refusal)
  expect(error.mock.calls).toEqual(refusal ? [[refusal]] : [])
})

it('requires a time', () => {
  const { confirmChoice, time } = createChoice({ type: 'datetime' })
  expect(confirmChoice()).toBeUndefined()
  expect(error).toHaveBeenCalledWith('请先选择时间')
  time.value = [8, 5]
  expect(confirmChoice()).toBe('2026/03/05 08:05')
  expect(createChoice({ type: 'datetime', mustHave: false }).confirmChoice()).toBe('')
  expect(createChoice({ type: 'datetime', current: '2026-03-04 10:30' }).confirmChoice()).toBe('2026/03/04 10:30')
})

it.each<[DatePreset, string, string]>([
  ['yesterday', '2026/03/09', '2026/03/09'],
  ['lastMonth', '2026/02/01', '2026/02/28'],
  ['thisYear', '2026/01/01', '2026/12/31'],
])('%s is from %s to %s', (name, first, last) => {
  const { proposeRange, chosen } = createChoice(range)
  proposeRange(presetRange(name))
  expect([chosen.value[0], chosen.value.at(-1)]).toEqual([first, last])
})
