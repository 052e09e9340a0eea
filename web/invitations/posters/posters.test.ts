import { beforeAll, expect, test } from 'vitest'
import type { LiveRoom } from '../records/promotion'
import { provideServices } from '@/core/services'
import { cutText, wrapText } from './fit-text'
import { liveTime } from './live-time'

beforeAll(() => provideServices({ metadata: { getCurrency: () => '¥' } as never }))

/** Chinese characters are 2 wide, others 1. */
const measure = (text: string) => [...text].reduce((width, sign) => width + (sign > '\u2fff' ? 2 : 1), 0)

test.each<[string, string, width: number, lines: number, expected: string[]]>([
  ['a short text stays', '面膜', 10, 2, ['面膜']],
  ['lines break between characters', '深层补水护理体验', 10, 2, ['深层补水护', '理体验']],
  ['words stay together', '买 Hydra Serum 送', 10, 3, ['买 Hydra', 'Serum 送']],
  ['the last line is cut', '深层补水护理体验含皮肤检测一次', 10, 2, ['深层补水护', '理体验含…']],
  ['a word that is too long is broken', 'abcdefghijklmno', 10, 2, ['abcdefghij', 'klmno']],
])('%s', (_, text, width, lines, expected) => expect(wrapText(text, width, lines, measure)).toEqual(expected))

test('a name of twelve characters ends with an ellipsis', () =>
  expect(cutText('欧阳若兰一位名字特别长的', 12, measure)).toBe('欧阳若兰一…'))

const now = new Date(2026, 2, 2, 12).getTime()
const room: LiveRoom = { no: '1', title: '', timeType: 'REPEAT', timeRepeatDay: 'Saturday', timeHhmmStart: '22:00', timeHhmmEnd: 3 }
const day = (date: number) => new Date(2026, 2, date).getTime()
test.each<[Partial<LiveRoom>, string]>([
  [{}, '周六\u00a0 22:00-次日01:00'],
  [{ timeRepeatDay: 'Everyday', timeHhmmStart: '10:00' }, '每天\u00a0 10:00-13:00'],
  [
    { timeType: 'FIXED', timeFixDayStart: day(1), timeFixDayEnd: day(5), timeHhmmStart: '10:00', timeHhmmEnd: 2 },
    '03/01~03/05\u00a0 10:00~12:00',
  ],
  [
    { timeType: 'FIXED', timeFixDayStart: day(1), timeFixDayEnd: day(1), timeHhmmStart: '10:00', timeHhmmEnd: 2 },
    '03/01\u00a0 10:00-12:00',
  ],
])('a live stream takes place %o', (fields, expected) => expect(liveTime({ ...room, ...fields }, now)).toBe(expected))
