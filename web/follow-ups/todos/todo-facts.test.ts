import { expect, test } from 'vitest'
import { resultFact, formatTimeSpan } from './todo-facts'

const at = (text: string) => +new Date(text)

test.each([
  ['2024-05-08T10:00', '2024-05-08T11:00', '2024.05.08 10:00-11:00（周三）'],
  ['2024-05-08T23:00', '2024-05-09T00:30', '2024.05.08 23:00（周三）- 2024.05.09 00:30（周四）'],
])('%s to %s', (start, end, text) => expect(formatTimeSpan(at(start), at(end))).toBe(text))

const booked = {
  reservation: {
    startTime: at('2024-05-08T10:00'),
    endTime: at('2024-05-08T11:00'),
    userName: '许诺',
    property: [{ no: '1', name: '补水' }],
  },
}
const result = { id: 1, customerActionId: 1, customerId: 1, shopId: 1 }

test('results of a to-do', () => {
  expect(
    [
      resultFact({
        ...result,
        type: 'COUPON',
        ext: {
          coupons: [
            { name: '百元', num: 1 },
            { name: '满减', num: 1 },
          ],
        },
      }),
      resultFact({ ...result, type: 'RESERVATION', relatedStatus: 'NORMAL', ext: booked }),
      resultFact({ ...result, type: 'RESERVATION', relatedStatus: 'CANCEL', ext: booked }),
      resultFact({ ...result, type: 'SMS', ext: {} }),
    ].map(({ value }) => value),
  ).toEqual(['赠送百元 优惠券、满减 优惠券', '2024.05.08 10:00-11:00（周三） 许诺 补水', '', '--（发送中）'])
})
