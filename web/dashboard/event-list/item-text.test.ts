import { expect, test } from 'vitest'
import type { ListedEvent } from '@/core/calls/events'
import { dayLabel, elapsed, statusText } from './item-text'

const now = +new Date('2026-05-08T10:00')
const ago = (minutes: number) => now - minutes * 60_000
const day = 1440

test.each([
  [-5, '刚刚'], [0.75, '刚刚'], [59, '59分钟前'], [90, '1小时前'], [29 * day, '29天前'], [30 * day, '1月前'], [400 * day, '1年前'],
])('%d minutes ago', (minutes, text) => expect(elapsed(ago(minutes), now)).toBe(text))

test.each([['2026-05-09', '明天（周六）'], ['2026-05-11', '05-11（周一）'], ['2026-05-07', '05-07（周四）']])(
  '%s', (time, text) => expect(dayLabel(time, now)).toBe(text))

const at = (text: string) => +new Date(`${text}T12:00`)
test.each<[ListedEvent['eventType'], object, string]>([
  ['RIGHTS', { cardBalance: 12050, isUnLimitTimes: true }, '卡金余额 ¥120.5　项目余次 不限次'],
  ['RIGHTS', {}, '该顾客已无权益'],
  ['RIGHTS_REMIND', { ext: { coupons: [{ couponName: '百元', invalidEndTime: at('2026-05-08') }] } }, '百元优惠券 将在今天后过期'],
  ['RIGHTS_REMIND', { ext: { coupons: [{ couponName: '百元', invalidEndTime: at('2026-05-07') }] } }, '百元优惠券 已过期'],
  ['ASSESSMENT', { ext: { assessmentDetail: [{ isTotal: 'Y', type: 'score', value: 450 }], serviceDetail: [{ billDetail: { users: [{ name: '许诺' }] } }] } }, '4.5分　许诺'],
  ['GRADE_REMIND', { ext: { needType: 'UP_GRADE_LOW', needAmont: 10000 } }, '还差100元，否则降级'],
])('%s %j', (eventType, more, text) => expect(statusText({ eventType, ...more } as ListedEvent, now)).toBe(text))
