// @vitest-environment node
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest'
import { approvalsOf } from '../approvals/approvals'
import { plansOf } from '../phase-plans/month-plans'
import { findCreditedStaff } from '../salon/bill-lines'
import type { Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import { findLogWriter } from '../service-logs/visits'
import { services } from './config/catalogue'
import { openSalons } from './demo-salon'
import { lanxin } from './people'

describe.each([
  ['in the morning of the first day of a month', new Date(2026, 2, 1, 9, 40)],
  ['in the evening of the last day of a month', new Date(2026, 2, 31, 21, 15)],
])('the demo data agrees %s', (_, now) => {
  let salon: Salon
  beforeAll(() => {
    vi.useFakeTimers({ now, toFake: ['Date'] })
    salon = openSalons(now.getTime(), 'small').get(lanxin)!
  }, 60_000)
  afterAll(() => void vi.useRealTimers())

  test('the booked employee writes the service log', () => {
    const settled = salon.reservations.where(({ status }) => status === 'SETTLED')
    expect(settled.length).toBeGreaterThan(0)
    for (const { id, userId, billId } of settled) expect([id, findLogWriter(salon.bills.get(billId!)!)?.userId]).toEqual([id, userId])
  })

  test('nobody works on a day off or during a training', () => {
    const worked = new Set(
      salon.bills.toJSON().flatMap(bill => [...findCreditedStaff(bill).keys()].map(userId => `${userId} ${midnight(bill.submitTime)}`)),
    )
    const booked = new Set(salon.reservations.toJSON().map(({ userId, startTime }) => `${userId} ${midnight(startTime)}`))
    const daysOff = salon.workDays.filter(({ plan }) => plan?.type === 'VOCATION').map(({ userId, date }) => `${userId} ${date}`)
    expect(daysOff.length).toBeGreaterThan(100)
    expect(daysOff.filter(each => worked.has(each) || booked.has(each))).toEqual([])

    const trainings = salon.reservations.where(({ isOccupy }) => isOccupy === 'A')
    expect(trainings.length).toBeGreaterThan(0)
    expect(trainings.filter(({ userId, startTime }) => worked.has(`${userId} ${midnight(startTime)}`))).toEqual([])
  })

  test('plans contain only services that can be chosen for a plan', () => {
    const names = new Set(services.map(({ name }) => name))
    const planned = [...plansOf(salon).values()].flatMap(({ customers }) => customers.flatMap(({ line }) => line?.ext ?? []))
    expect(planned.length).toBeGreaterThan(0)
    expect(planned.filter(({ name }) => !names.has(name))).toEqual([])
  })

  test('a debt is gone after it was written off', () => {
    const applications = approvalsOf(salon).where(({ code }) => code === 'SY117')
    expect(applications.length).toBeGreaterThan(0)
    for (const { status, params } of applications) {
      const { debt } = salon.propertys.get(params!.id!)!
      expect([status, debt > 0]).toEqual([status, status === 'AUDIT_PENDING'])
    }
  })
})
