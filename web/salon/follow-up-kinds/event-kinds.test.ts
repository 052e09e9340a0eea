/*
 * Checks the texts that customer events produce, with the current time fixed at 2026-06-10. The
 * helpers build parts of an event, and the main table merges them into a basic unfinished event.
 * Each row then goes through the entry of `eventKinds` for its type, which yields the list line,
 * the last fact and the explanation. Separate tests cover the nearest birthday and the day on
 * which benefits become overdue.
 */
import { expect, test } from 'vitest'
import type { CustomerEvent, EventType } from '@/core/records/event'
import { provideStandIns, readAlways } from '@/core/test-services'
import { findNearestBirthday } from './birthday'
import { eventKinds } from './event-kinds'

/**
 * The text has no time zone, so it is read as local time, 10:00 on that day.
 */
const at = (day: string) => +new Date(`${day}T10:00`)
const now = at('2026-06-10')
provideStandIns({ metadata: { read: readAlways([]) } })

// The nearest birthday can be in the next or the previous year. Someone born on 29 February gets
// 28 February in 2027, which is no leap year.
test.each([
  ['1990-01-02', '2026-12-30', '2027-01-02'],
  ['1990-12-30', '2027-01-02', '2026-12-30'],
  ['1992-02-29', '2027-02-20', '2027-02-28'],
])('born on %s, nearest to %s: %s', (born, day, birthday) =>
  expect(new Date(findNearestBirthday(at(born), at(day))).toDateString()).toBe(new Date(at(birthday)).toDateString()),
)

const coupon = (day: string) => ({ ext: { coupons: [{ couponName: '百元', invalidEndTime: at(day) }] } })
/**
 * An entry for `eventFlow`. An entry named SYSTEM ends the count of days of absence; other names
 * don't.
 */
const record = (name: string, day: string) => ({ createUser: { id: 1, name }, createTs: at(day) })
const review = {
  assessmentDetail: [{ isTotal: 'Y', type: 'score', value: 450 }],
  serviceDetail: [{ billDetail: { users: [{ name: '许诺' }] } }],
}

// Columns: event type, fields merged into the event, list line, value of the last fact and a
// pattern for the explanation. The default pattern `/^/` matches any text. In the second row, the
// days run from 05-01 to the SYSTEM entry of 05-31, hence 30 instead of 40.
test.each<[EventType, object, string, string | undefined, RegExp?]>([
  ['SERVICE', { lastServiceTime: at('2026-05-01') }, '上次到店1月前', '40天', /^顾客林上次到店时间为2026-05-01，已经间距40天未到店了/],
  [
    'SERVICE',
    { lastServiceTime: at('2026-05-01'), eventFlow: [record('许诺', '2026-05-05'), record('SYSTEM', '2026-05-31')] },
    '上次到店1月前',
    '30天',
  ],
  ['BIRTH', { birthDay: at('1990-06-15') }, '06-15（周一）', '5天', /^顾客林生日06-15/],
  ['BIRTH', { birthDay: at('1990-06-12') }, '06-12（后天）', '2天'],
  ['BIRTH', { birthDay: at('1990-06-09') }, '06-09（周二）', '06-09'],
  [
    'RIGHTS',
    { cardBalance: 12050, isUnLimitTimes: true },
    '卡金余额 ¥120.5　项目余次 不限次',
    '卡金余额¥120.5，项目余次不限次',
    /剩余权益为：卡金余额¥120\.5，项目余次不限次, 根据/,
  ],
  ['RIGHTS', {}, '该顾客已无权益', '该顾客已无权益', /^截止今日，顾客林已无剩余权益。 根据/],
  ['RIGHTS_REMIND', coupon('2026-06-13'), '百元 将在 3 天后过期', '2026-06-13 权益将在3天后过期', /百元优惠券到期时间为2026-06-13，/],
  ['RIGHTS_REMIND', coupon('2026-06-10'), '百元 将在今天后过期', '2026-06-10 权益将在今天后过期'],
  ['RIGHTS_REMIND', coupon('2026-06-09'), '百元 已过期', '2026-06-09 已过期'],
  [
    'GRADE_REMIND',
    { ext: { needType: 'UP_GRADE_LOW', needAmont: 10000, endTime: at('2026-06-17') } },
    '还差100元，否则降级',
    '2026-06-17',
    /^还有7天/,
  ],
  ['ASSESSMENT', { ext: review }, '4.5分　许诺', undefined],
])('%s %j', (eventType, more, status, lastFact, explanation = /^/) => {
  const event = {
    eventType,
    eventStatus: 'UNFINISHED',
    createTs: now,
    customerSnapshot: { name: '林' },
    ...more,
  } as unknown as CustomerEvent
  const kind = eventKinds[eventType]
  // Reviews have no `describe`, so their last fact is undefined and their explanation becomes an
  // empty string.
  const description = kind.describe?.(event, now)
  expect([kind.summarize(event, now), description?.facts.at(-1)?.value, description?.explanation ?? '']).toEqual([
    status,
    lastFact,
    expect.stringMatching(explanation),
  ])
})

test('benefits are overdue from the day after their last day', () => {
  const isOverdue = (day: string) => eventKinds.RIGHTS_REMIND.isOverdue!(coupon(day) as unknown as CustomerEvent, now)
  expect(['2026-06-09', '2026-06-10'].map(isOverdue)).toEqual([true, false])
})
