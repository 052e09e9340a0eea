import { expect, test } from 'vitest'
import { findMistake, invalidSteps, repeatFields, type NewTodo } from './new-todo'

const typed: NewTodo = {
  type: 'CALL',
  remark: '',
  day: 5,
  interval: '7',
  count: '2',
  repeats: 'YEAR',
  month: 5,
  date: 5,
  calendar: 'S',
  steps: [''],
}

test.each<[Partial<NewTodo>, string]>([
  [{}, ''],
  [{ type: '' }, '请选择要新增的事项！'],
  [{ day: undefined }, '请选择批量待办的日期！'],
  [{ rule: 'circulateAdd', interval: '00' }, '相隔天数必须是大于0的整数'],
  [{ rule: 'circulateAdd', count: '1.5' }, '重复次数必须是大于0的整数'],
  [{ rule: 'circulateAdd', count: '1' }, '重复次数必须大于等于2'],
  [{ rule: 'stepAdd', steps: ['5', '5'] }, '阶梯天数不可小于前一次天数!'],
  [{ rule: 'stepAdd', steps: ['3', '', '10'] }, ''],
  // Fields that don't belong to the chosen rule are ignored.
  [{ rule: 'repeatAdd', steps: ['5', '5'], count: '' }, ''],
])('%j: %s', (wrong, mistake) => expect(findMistake({ ...typed, ...wrong })).toBe(mistake))

test.each<[Partial<NewTodo>, object]>([
  [{}, {}],
  [{ rule: 'circulateAdd' }, { cycles: 2, day: 7 }],
  [{ rule: 'repeatAdd' }, { reCreate: { type: 'YEAR', month: 5, day: 5, dateType: 'S' } }],
  [{ rule: 'repeatAdd', repeats: 'MONTH', date: 15, calendar: 'L' }, { reCreate: { type: 'MONTH', month: 0, day: 15, dateType: 'L' } }],
  [
    { rule: 'stepAdd', steps: ['3', '', '10'] },
    {
      stepVisit: [
        { times: 1, day: 3 },
        { times: 2, day: 10 },
      ],
    },
  ],
  [{ rule: 'stepAdd' }, {}],
])('%j becomes %j', (more, series) => expect(repeatFields({ ...typed, ...more })).toEqual(series))

test('a step is invalid if it is no day or not later than those before it', () =>
  expect(invalidSteps(['3', '', '3', '10', '7', '0', '1.5', '12'])).toEqual([false, false, true, false, true, true, true, false]))
