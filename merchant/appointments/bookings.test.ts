// @vitest-environment node
import { expect, test } from 'vitest'
import type { StaffAttendance } from '@/core/records/attendance'
import type { Booking } from '@/core/records/booking'
import { permissionCodes } from '@/core/records/permissions'
import { lanxin } from '../demo/people'
import type { Staff } from '../salon/records'
import { firstOf, take } from '../salon/table'
import { day, hour, midnight } from '../salon/time'
import { withdrawPermissions } from '../sign-in/roles'
import { adviser, beautician, openTestServer, owner } from '../test-server'

const { backend, ask } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const path = `/reservation/${lanxin}/reservation`
const shopId = 11
const date = midnight(Date.now(), 10)
const at = (time: number) => date + time * hour

const staff = salon.staff.where(each => each.shopId === shopId && each.isReservation === 'Y')
const planOf = ({ id }: Staff) => salon.workDays.find(each => each.userId === id && each.date === date)?.plan
const [anna, berta] = take(
  staff.filter(each => planOf(each)?.shift),
  2,
)
const absent = staff.find(each => planOf(each)?.type === 'VOCATION')!
const course = firstOf(
  salon.propertys.where(({ customerId, times }) => {
    const customer = salon.customers.get(customerId)
    return times > 0 && customer?.shopId === shopId && customer.distributionUserNo === '101'
  }),
)
const otherCourse = firstOf(salon.propertys.where(each => each.customerId !== course.customerId))
const { beds, no: roomNo } = firstOf(salon.rooms)
const bed = firstOf(beds)

const book = (person: typeof owner, fields: Partial<Booking>) =>
  ask<number>(person, `POST ${path}`, {
    shopId,
    customerId: course.customerId,
    startTime: at(14),
    endTime: at(15),
    userId: anna.id,
    roomNo,
    bedNo: bed.no,
    property: course.property.map(item => ({ ...item, customerPropertyId: course.id })),
    ...fields,
  })
const read = async (id: number) => firstOf((await ask<Booking[]>(owner, `GET ${path}/${id}`)).content)
const save = (person: typeof owner, id: number, body: object) => ask(person, `PUT ${path}/${id}`, body)

test('a time, an employee and a bed can be booked once', async () => {
  const first = await book(owner, {})
  expect(first.code).toBe('SUCCESS')
  expect((await book(owner, { remark: '对精油过敏' })).code).toBe('RESERVATION_REFUSED')
  expect(await read(first.content)).toMatchObject({ userName: anna.name, initUserName: anna.name, bedName: bed.name, status: 'NORMAL' })

  const half = { startTime: at(14.5), endTime: at(15.5) }
  expect((await book(adviser, { ...half, bedNo: null })).message).toContain(`${anna.name}在14:00~15:00已有安排`)
  expect((await book(adviser, { ...half, userId: berta.id })).message).toContain('请更换床位')
  expect((await book(adviser, { startTime: at(15), endTime: at(16) })).code).toBe('SUCCESS')

  const booked = await read(first.content)
  expect((await save(owner, booked.id, { ...booked, endTime: at(15.5) })).code).toBe('RESERVATION_REFUSED')
  expect((await save(owner, booked.id, { ...booked, startTime: at(13.5), remark: '靠窗' })).code).toBe('SUCCESS')
  expect(await read(booked.id)).toMatchObject({ startTime: at(13.5), remark: '靠窗' })
  for (const _ of [1, 2]) expect((await save(owner, booked.id, { ...booked, status: 'CANCEL' })).code).toBe('SUCCESS')
  expect((await save(owner, booked.id, booked)).code).toBe('RESERVATION_REFUSED')
  expect((await book(adviser, half)).code).toBe('RESERVATION_REFUSED')
  expect((await book(adviser, { startTime: at(13), endTime: at(14) })).code).toBe('SUCCESS')
})

test('the end of a shift is rounded up to the next slot', async () => {
  const plan = planOf(berta)!
  const { shift } = plan
  plan.shift = { ...shift!, checkOutTime: '18:10' }
  const fields = { userId: berta.id, bedNo: null, startTime: at(17.5) }
  expect((await book(owner, { ...fields, endTime: at(18.5) })).message).toContain('考勤外时间')
  const { code, content } = await book(owner, { ...fields, endTime: at(18.25) })
  expect(code).toBe('SUCCESS')
  await save(owner, content, { ...(await read(content)), status: 'CANCEL' })
  plan.shift = shift
})

test('if another employee takes over a booking, both are told so', async () => {
  const newsOf = ({ id }: Staff) => salon.messages.where(each => each.userId === id).at(-1)!.content
  const { content: id } = await book(owner, { startTime: at(11), endTime: at(12), bedNo: null })
  const moved = { ...(await read(id)), userId: berta.id, startTime: at(11.5) }
  expect((await save(owner, id, moved)).code).toBe('SUCCESS')
  expect(newsOf(anna)).toContain(`11:00的预约已转给${berta.name}`)
  expect(newsOf(berta)).toMatch(/的预约已转给您，.*11:30到店/)
  await save(owner, id, { ...moved, status: 'CANCEL' })
})

test('an adviser who can only book the own group can still change the remark of a booking that now belongs to another one', async () => {
  const me = firstOf(salon.staff.where(({ mobile }) => mobile === adviser.mobile))
  withdrawPermissions(me, [permissionCodes.bookForAllStaff])
  const stranger = staff.find(each => planOf(each)?.shift && each !== me && !me.groupUserNos?.includes(each.no))!
  const { content: id } = await book(adviser, { startTime: at(16), endTime: at(17), bedNo: null })
  const taken = { ...(await read(id)), userId: stranger.id }
  expect((await save(adviser, id, taken)).code).toBe('AUTHORITY_FAIL')
  expect((await save(owner, id, taken)).code).toBe('SUCCESS')
  expect((await save(adviser, id, { ...taken, remark: '靠窗' })).code).toBe('SUCCESS')
  expect(await read(id)).toMatchObject({ userName: stranger.name, remark: '靠窗' })
  Object.assign(salon.reservations.get(id)!, { createUser: owner })
  expect((await save(adviser, id, taken)).code, 'if a colleague has made it').toBe('AUTHORITY_FAIL')
  await save(owner, id, { ...taken, status: 'CANCEL' })
  withdrawPermissions(me, [])
})

test.each<[string, Partial<Booking>]>([
  ['结束时间', { startTime: at(16), endTime: at(16) }],
  ['门店可预约时间', { startTime: at(9), endTime: at(10) }],
  ['过去时间', { startTime: at(12) - 12 * day, endTime: at(13) - 12 * day }],
  ['当前时间不可预约', { startTime: at(12) + 4 * day, endTime: at(13) + 4 * day }],
  ['考勤外时间', { startTime: at(10), endTime: at(21) }],
  ['休假中', { userId: absent.id }],
  ['不可预约', { userId: firstOf(salon.staff.where(each => each.shopId === 12)).id }],
  ['不属于该顾客', { property: [{ ...otherCourse.property[0]!, customerPropertyId: otherCourse.id }] }],
  ['门店的权限', { shopId: 12 }],
])('it refuses: %s', async (text, fields) => {
  const { code, message } = await book(owner, { startTime: at(17), endTime: at(18), bedNo: null, ...fields })
  expect(code).not.toBe('SUCCESS')
  expect(message).toContain(text)
})

test('an open bill is updated with the services of its booking, and removed uses are returned to the course', async () => {
  const isOfCourse = ({ billId }: Booking) => {
    const { isUnLimitTimes, times } = salon.propertys.get(salon.bills.get(billId!)!.consumeList[0]!.customerPropertyId)!
    return isUnLimitTimes === 'N' && times > 0
  }
  const booking = firstOf(salon.reservations.where(each => each.shopId === shopId && each.status === 'SETTLED' && isOfCourse(each)))
  const bill = salon.bills.get(booking.billId!)!
  Object.assign(bill, { settledTime: undefined })
  Object.assign(booking, { status: 'BILL' })
  const { customerPropertyId, worth } = firstOf(bill.consumeList)
  const course = salon.propertys.get(customerPropertyId)!
  const [times, left, { property }] = [course.times, course.balanceAmount, booking] as const
  await save(owner, booking.id, { ...booking, property: [] })
  expect([bill.consumeList.length, course.times, course.balanceAmount]).toEqual([0, times + 1, left + worth])
  await save(owner, booking.id, { ...booking, property })
  expect([bill.consumeList.length, course.times]).toEqual([1, times])
})

test('an owner can book a customer of another shop, an adviser can’t', async () => {
  const { id } = firstOf(salon.customers.where(each => each.shopId === 12 && each.isInvalid === 'N'))
  const fields = { customerId: id, property: [], userId: null, bedNo: null, startTime: at(18), endTime: at(19) }
  for (const [person, code] of [
    [adviser, 'AUTHORITY_FAIL'],
    [owner, 'SUCCESS'],
  ] as const) {
    expect((await ask(person, `GET /customer/${lanxin}/customer/${id}`)).code).toBe(code)
    expect((await book(person, fields)).code).toBe(code)
  }
})

test('a beautician sees the remark about a colleague’s customer whom she treats', async () => {
  const me = firstOf(salon.staff.where(({ mobile }) => mobile === beautician.mobile))
  const customer = firstOf(
    salon.customers.where(each => each.shopId === shopId && each.isPolling === 'N' && each.distributionSubUserNo === '202'),
  )
  Object.assign(customer, { users: customer.users.filter(({ no }) => no !== me.no), remark: ['对精油过敏'] })
  const fields = { customerId: customer.id, property: [], userId: me.id, bedNo: null, startTime: at(18), endTime: at(19) }
  const { content: id } = await book(owner, fields)
  const read = async () => (await ask<Booking[]>(beautician, `GET ${path}/${id}`)).content[0]?.customer
  expect(await read()).toEqual({ id: customer.id, name: customer.name, shopId, remark: ['对精油过敏'] })
  salon.reservations.get(id)!.userId = null
  expect((await read())?.remark).toBeUndefined()
})

test('only owners give days off, and not to employees with bookings; the shift applies again after a cancelled day off', async () => {
  const give = (person: typeof owner, { id: userId, name: userName }: Staff) =>
    ask(person, `POST /attendance/${lanxin}/shift_schedule`, {
      type: 'VOCATION',
      userScheduleList: [{ shopId, userId, userName, shiftDate: date }],
    })
  const planned = async ({ id }: Staff) => {
    const query = `startTime=${date}&endTime=${date + day - 1}&shopId=${shopId}&scheduled=true&calculated=false&pageNum=1&pageSize=0&isAllUsers=Y`
    const { content } = await ask<StaffAttendance[]>(beautician, `GET /attendance/${lanxin}/attendance_record?${query}`)
    return content.find(({ userId }) => userId === id)?.shiftSchedules?.[0]
  }
  const shift = await planned(berta)
  expect((await give(adviser, berta)).code).toBe('AUTHORITY_FAIL')
  expect((await give(owner, anna)).message).toContain('未结算预约')
  const blocked = { isOccupy: 'Y', customerId: undefined, userId: berta.id, startTime: at(16), endTime: at(17) } as const
  salon.reservations.add({ ...firstOf(salon.reservations.where(each => each.userId === anna.id)), ...blocked, status: 'NORMAL' })
  expect((await give(owner, berta)).code).toBe('SUCCESS')
  const leave = (await planned(berta))!
  expect(leave.type).toBe('VOCATION')
  // A second cancellation doesn't delete the restored shift.
  for (const _ of [1, 2]) {
    expect((await ask(owner, `DELETE /attendance/${lanxin}/shift_schedule`, { ids: [leave.id] })).code).toBe('SUCCESS')
    expect(await planned(berta)).toMatchObject({ type: 'NORMAL', shift: shift!.shift })
  }
})
