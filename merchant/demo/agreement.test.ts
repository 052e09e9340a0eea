// @vitest-environment node
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest'
import { approvalsOf } from '../approvals/approvals'
import { plansOf } from '../phase-plans/month-plans'
import { findCreditedStaff } from '../salon/bill-lines'
import type { Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import { findLogWriter } from '../service-logs/visits'
import { services } from '../config/catalogue'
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

  test('nobody works without a shift or during a training', () => {
    const worked = new Set(
      salon.bills.toJSON().flatMap(bill => [...findCreditedStaff(bill).keys()].map(userId => `${userId} ${midnight(bill.submitTime)}`)),
    )
    const booked = new Set(salon.reservations.toJSON().map(({ userId, startTime }) => `${userId} ${midnight(startTime)}`))
    const shifts = new Set(salon.workDays.filter(({ plan }) => plan?.shift).map(({ userId, date }) => `${userId} ${date}`))
    const firstDay = Math.min(...salon.workDays.map(({ date }) => date))
    const isPlanned = (each: string) => Number(each.split(' ')[1]) >= firstDay
    expect([...worked, ...booked].filter(each => isPlanned(each) && !each.startsWith('null') && !shifts.has(each))).toEqual([])

    const trainings = salon.reservations.where(({ isOccupy }) => isOccupy === 'A')
    expect(trainings.length).toBeGreaterThan(0)
    expect(trainings.filter(({ userId, startTime }) => worked.has(`${userId} ${midnight(startTime)}`))).toEqual([])
  })

  test('employees apply for approvals, follow up events and take bookings by day', () => {
    const times = [
      ...approvalsOf(salon).toJSON(),
      ...salon.eventFlows.where(({ createUser }) => createUser.name !== 'SYSTEM'),
      ...salon.reservations.toJSON(),
    ].map(({ createTs }) => new Date(createTs).getHours())
    expect(times.length).toBeGreaterThan(100)
    expect(times.filter(hour => hour < 9 || hour > 21)).toEqual([])
  })

  test('plans contain only services that can be chosen for a plan', () => {
    const names = new Set(services.map(({ name }) => name))
    const planned = [...plansOf(salon).values()].flatMap(({ customers }) => customers.flatMap(({ line }) => line?.ext ?? []))
    expect(planned.length).toBeGreaterThan(0)
    expect(planned.filter(({ name }) => !names.has(name))).toEqual([])
  })

  test('the customer’s adviser applies to write off a debt, which is then gone', () => {
    const applications = approvalsOf(salon).where(({ code }) => code === 'SY117')
    expect(applications.length).toBeGreaterThan(0)
    for (const { status, params, userId } of applications) {
      const { debt, customerId } = salon.propertys.get(params!.id!)!
      expect([status, debt > 0]).toEqual([status, status === 'AUDIT_PENDING'])
      expect(salon.staff.get(userId)!.no).toBe(salon.customers.get(customerId)!.distributionUserNo)
    }
  })
})
