import { expect, test } from 'vitest'
import { findProblem, formatWindowEdge, readMinutes, toSavedWindows, readWindows, toPickerTime } from './windows'

const shift = { checkInTime: '10:00', checkOutTime: '19:00' }
const window = (text: string) => {
  const [from, until] = text.split(' ').map(readMinutes)
  return { from: from!, until: until! }
}

test.each<[string, string, string | undefined, string[]?]>([
  ['04:00 03:50_1', '04:00 03:50_1', undefined],
  ['10:00 12:00', '19:00 23:00', undefined],
  ['07:50 07:40_1', '12:00 03:00_1', undefined],
  ['12:00 09:00', '19:00 23:00', '上班可打卡时间开始时间不能大于结束时间', ['arrival from', 'arrival until']],
  ['08:00 12:00', '23:00 18:00', '下班可打卡时间开始时间不能大于结束时间', ['departure from', 'departure until']],
  ['08:00 10:00', '19:00 23:00', '上下班不在可打卡时间范围内', ['arrival until']],
  ['10:10 12:00', '19:10 23:00', '上下班不在可打卡时间范围内', ['arrival from', 'departure from']],
  ['08:00 08:00_1', '19:00 23:00', '最早到最晚可打卡时间不能超过24小时', ['arrival from', 'arrival until']],
  ['08:00 12:00', '19:00 08:00_1', '最早到最晚可打卡时间不能超过24小时', ['arrival from', 'departure until']],
])('check-in %s, check-out %s: %s', (arrival, departure, text, edges) => {
  const problem = findProblem({ arrival: window(arrival), departure: window(departure) }, shift)
  expect([problem?.text, problem?.edges]).toEqual([text, edges])
})

test('windows are saved with their lengths, and can end on the next day', () => {
  const saved = { checkInTimeStart: '22:00', checkInTimeLen: 240, checkOutTimeStart: '12:00', checkOutTimeLen: 60 }
  const { arrival, departure } = readWindows(saved)
  expect([formatWindowEdge(arrival.until), toPickerTime(arrival.until), formatWindowEdge(departure.until)]).toEqual([
    '次日 02:00',
    '02:00_1',
    '13:00',
  ])
  expect(toSavedWindows({ arrival, departure })).toEqual(saved)
  const { departure: sinceStart } = readWindows({ ...saved, checkInTime: '10:00', checkOutTimeStart: undefined })
  expect([formatWindowEdge(sinceStart.from), formatWindowEdge(sinceStart.until)]).toEqual(['10:00', '11:00'])
  expect(toSavedWindows(readWindows({}))).toEqual({
    checkInTimeStart: '04:00',
    checkInTimeLen: 1430,
    checkOutTimeStart: '04:00',
    checkOutTimeLen: 1430,
  })
})
