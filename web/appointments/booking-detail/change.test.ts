import { expect, test } from 'vitest'
import type { Booking } from '@/core/records/booking'
import type { BookableBenefit } from '@/salon/booking/benefits'
import { buildChange, toBookingDraft } from './change'

const now = 1000

const item = (id: number, customerPropertyId: number) => ({
  id,
  no: `S${id}`,
  name: `护理${id}`,
  customerPropertyId,
  type: 'PURCHASE' as const,
})
const benefit = (id: number): BookableBenefit => ({
  id,
  type: 'PURCHASE',
  source: '',
  times: 3,
  isUnlimited: false,
  isMixed: false,
  isOffered: true,
  items: [{ id, no: `S${id}`, name: `护理${id}`, isOffered: true }],
})
const booking = {
  id: 7,
  shopId: 11,
  startTime: 2000,
  endTime: 3000,
  userId: 5,
  userNo: '205',
  userName: '苏晚晴',
  property: [item(1, 1), item(9, 9)],
  remark: '',
  status: 'NORMAL',
  isOccupy: 'N',
  createTs: 1,
  createUser: { name: '许知夏' },
} as Booking
const benefits = [benefit(1), benefit(2)]
const opened = (more: Partial<Booking> = {}) => {
  const record = { ...booking, ...more }
  return { opened: record, latest: record, draft: toBookingDraft(record, benefits), benefits, now }
}

test('saving a remark keeps a colleague’s changes of the time and the services', () => {
  const { draft, ...rest } = opened({ property: [{ ...item(1, 1), shortName: '旧名' }] })
  const latest = { ...booking, startTime: 5000, endTime: 6000, userId: 6, property: [item(2, 2)] }
  expect(buildChange({ ...rest, latest, draft: { ...draft, remark: '靠窗' } })).toEqual({ ...latest, remark: '靠窗' })
})

test.each<[Booking['status'], string, object, string | undefined]>([
  ['CANCEL', 'a remark', { remark: '靠窗' }, '预约已取消！'],
  ['BILL', 'a remark', { remark: '靠窗' }, undefined],
  ['BILL', 'the employee', { staff: undefined }, '预约已开单，不可修改'],
  ['SETTLED', 'a remark', { remark: '靠窗' }, undefined],
  ['SETTLED', 'the end', { end: 3500 }, '预约已结算'],
])('if a colleague sets the state to %s, a change of %s is refused or not', (status, _, change, message) => {
  const { draft, ...rest } = opened()
  const send = () => buildChange({ ...rest, latest: { ...booking, status }, draft: { ...draft, ...change } })
  if (message) expect(send).toThrow(expect.objectContaining({ message }))
  else expect(send()).toMatchObject({ ...change, status })
})

test('only changed services are sent to the bill', () => {
  const billed = opened({ status: 'BILL' })
  expect(buildChange(billed)).toMatchObject({ property: booking.property, reservation: { list: [] } })
  const choice = {
    benefits: [
      { id: 1, items: [1] },
      { id: 2, items: [] },
    ],
    services: [],
  }
  const { reservation } = buildChange({ ...billed, draft: { ...billed.draft, choice } }) as {
    reservation: { list: { id: number; optype: string }[] }
  }
  expect(reservation.list.map(({ id, optype }) => `${optype} ${id}`)).toEqual(['del 9', 'add 2'])
})

test('an expired booking becomes normal again if its new time is in the future', () => {
  const missed = opened({ status: 'EXPIRED' })
  expect(buildChange(missed)).toMatchObject({ status: 'NORMAL' })
  expect(buildChange({ ...missed, now: 9000 })).toMatchObject({ status: 'EXPIRED' })
  expect(buildChange({ ...opened({ status: 'SETTLED' }), draft: { ...missed.draft, start: 1, remark: '好' } })).toMatchObject({
    startTime: 2000,
    remark: '好',
  })
})
