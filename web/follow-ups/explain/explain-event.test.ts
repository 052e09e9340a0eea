import { expect, test } from 'vitest'
import type { CustomerEvent } from '@/core/records/event'
import { daysOf, explainEvent, factsOfEvent, nearestBirthday } from './explain-event'

const at = (day: string) => +new Date(`${day}T10:00`)
const now = at('2026-06-10')
const event = (eventType: CustomerEvent['eventType'], more: object = {}) =>
  ({ eventType, eventStatus: 'UNFINISHED', createTs: now, customerSnapshot: { name: '林' }, ...more }) as CustomerEvent
const by = (name: string, day: string) => ({ createUser: { id: 1, name }, createTs: at(day) })
const card = (day: string) => ({ ext: { card: [{ invalidTime: at(day) }] } })

test.each<[string, CustomerEvent, number]>([
  ['since her visit', event('SERVICE', { lastServiceTime: at('2026-05-01') }), 40],
  ['until the system noticed', event('SERVICE', { lastServiceTime: at('2026-05-01'), eventFlow: [by('许诺', '2026-05-05'), by('SYSTEM', '2026-05-31')] }), 30],
  ['until her birthday', event('BIRTH', { birthDay: at('1990-06-15') }), 5],
  ['since her birthday', event('BIRTH', { birthDay: at('1990-06-09') }), -1],
  ['until her rights end', event('RIGHTS_REMIND', card('2026-06-10')), 0],
  ['since they ended', event('RIGHTS_REMIND', card('2026-06-09')), -1],
])('days %s', (_, given, days) => expect(daysOf(given, now)).toBe(days))

test.each([
  ['1990-01-02', '2026-12-30', '2027-01-02'],
  ['1990-12-30', '2027-01-02', '2026-12-30'],
  ['1992-02-29', '2027-02-20', '2027-02-28'],
])('born on %s, asked on %s', (born, asked, day) =>
  expect(new Date(nearestBirthday(at(born), at(asked))).toDateString()).toBe(new Date(at(day)).toDateString()))

test.each<[CustomerEvent, string | undefined, RegExp]>([
  [event('BIRTH', { birthDay: at('1990-06-09') }), '06-09', /^顾客林生日06-09/],
  [event('RIGHTS'), '该顾客已无权益', /^截止今日，顾客林已无剩余权益。 根据/],
  [event('RIGHTS', { cardBalance: 850, propertyTimes: 3 }), '卡金余额¥8.5，项目余次3', /剩余权益为：卡金余额¥8\.5，项目余次3, 根据/],
  [event('RIGHTS', { isUnLimitTimes: true }), '项目余次不限次', /剩余权益为：项目余次不限次, 根据/],
  [event('RIGHTS_REMIND', card('2026-06-10')), '2026-06-10 权益将在今天后过期', /到期时间为2026-06-10，/],
  [event('RIGHTS_REMIND', card('2026-06-09')), '2026-06-09 已过期', /./],
  [event('GRADE_REMIND', { ext: { endTime: at('2026-06-17'), thresholdGradeRemind: 30 } }), '2026-06-17', /^还有7天/],
  [event('ASSESSMENT'), undefined, /^$/],
])('%#', (given, fact, reason) =>
  expect([factsOfEvent(given, now)[1]?.value, explainEvent(given, now)]).toEqual([fact, expect.stringMatching(reason)]))
