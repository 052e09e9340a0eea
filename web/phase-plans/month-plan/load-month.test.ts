import { beforeEach, expect, test, vi } from 'vitest'
import type { MonthPlan, PlanLine } from '../records/phase-plan'
import { loadMonth } from './load-month'

const calls = vi.hoisted(() => ({ getMonthPlan: vi.fn(), getPlannedCustomers: vi.fn() }))
vi.mock('../calls/phase-plans', () => calls)

const now = new Date(2026, 11, 24).getTime()
const reply = (content: unknown) => Promise.resolve({ code: 'SUCCESS', content, timestamp: now })
const line = (customerId: number, target: number): PlanLine => ({ customerId, cashKpi: { target } })
const plan = (status: MonthPlan['status'], lastUpdateTs: number, ...details: PlanLine[]) =>
  ({ id: lastUpdateTs, status, lastUpdateTs, details }) as MonthPlan

const key = { userId: 1, year: 2026, month: 12 }
let current: MonthPlan | null, refused: MonthPlan | null, saved: PlanLine[]
beforeEach(() => {
  ;[current, refused, saved] = [null, null, []]
  calls.getMonthPlan.mockImplementation(({ status }) => reply(status ? refused : current))
  calls.getPlannedCustomers.mockImplementation(() => reply(saved))
})

test('the latest of several earlier plans is continued', async () => {
  refused = plan('REFUSE', 2, line(1, 100), { customerId: 2 })
  expect(await loadMonth(key, { isApproval: false })).toMatchObject({ draft: refused, lines: [{ customerId: 1 }], isContinued: true })
  const withdrawn = plan('SUBMIT', 3, line(3, 100))
  expect((await loadMonth(key, { isApproval: false, withdrawn })).draft).toBe(withdrawn)
  current = plan('NORMAL', 4)
  expect(await loadMonth(key, { isApproval: false, withdrawn })).toMatchObject({ draft: current, lines: [], isContinued: false })
})

test('a customer’s plan that was saved later replaces the one in the refused plan', async () => {
  refused = plan('REFUSE', 2, line(1, 100), line(2, 200))
  saved = [line(2, 250)]
  expect((await loadMonth(key, { isApproval: false })).lines).toEqual([line(1, 100), line(2, 250)])
})

test('a month that is over can’t be planned, and a missing plan can’t be approved', async () => {
  expect(await loadMonth({ ...key, month: 11 }, { isApproval: false })).toMatchObject({ isOver: true })
  expect(await loadMonth(key, { isApproval: true })).toEqual({ month: { year: 2026, month: 12 }, lines: [] })
  current = plan('SUBMIT', 1)
  expect((await loadMonth({ ...key, month: 11 }, { isApproval: true })).plan).toBe(current)
})
