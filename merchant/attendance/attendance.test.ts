// @vitest-environment node
import { expect, test } from 'vitest'
import type { ShiftConfig, ShopHoliday, StaffAttendance } from '@/core/records/attendance'
import { lanxin } from '../demo/people'
import type { Staff } from '../salon/records'
import { firstOf } from '../salon/table'
import { day, hour, midnight } from '../salon/time'
import { adviser, beautician, headOffice, openTestServer, owner } from '../test-server'
import { checkInOrOut } from './check-in'
import { createSchedule, openWorkDay, shiftsOf } from './shifts'

const { backend, ask } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const shopId = 11
const path = `/attendance/${lanxin}`
const today = midnight(Date.now())
const staffOf = ({ mobile }: typeof owner) => firstOf(salon.staff.where(each => each.mobile === mobile))
const newest = salon.staff.where(each => each.shopId === shopId).at(-1)!

const listRecords = async (person: typeof owner, query: string) =>
  (
    await ask<StaffAttendance[]>(
      person,
      `GET ${path}/attendance_record?startTime=${today}&endTime=${today + day - 1}&scheduled=true&${query}`,
    )
  ).content

test('a first check-in asks for the phone and the shift; repeating it changes nothing', async () => {
  const me = staffOf(beautician)
  Object.assign(openWorkDay(salon, me, today), { plan: undefined, attendanceRecords: [] })
  const yesterday = openWorkDay(salon, me, midnight(today, -1))
  Object.assign(yesterday, { plan: undefined, attendanceRecords: [] })
  const scan = (fields = {}) =>
    ask(beautician, `POST ${path}/attendance_record`, {
      shopId: `${shopId}`,
      checkTime: `${Date.now()}`,
      appCheckSn: 'wecom',
      isRange: 'Y',
      ...fields,
    })
  const shift = firstOf((await ask<ShiftConfig[]>(beautician, `GET ${path}/shift_config?shopId=${shopId}`)).content)

  expect((await scan()).code).toBe('NO_BIND_SN')
  const link = `PATCH /auth/${lanxin}/account/${me.id}`
  expect((await ask(adviser, link, { appCheckSn: 'wecom' })).code).toBe('AUTHORITY_FAIL')
  expect((await ask(beautician, link, { appCheckSn: 'wecom' })).code).toBe('SUCCESS')
  expect((await scan()).code).toBe('ATTENDANCE_NO_SHIFT_SCHEDULE')
  for (const _ of [1, 2]) expect((await scan({ shiftSchedule: { shiftId: shift.id } })).code).toBe('SUCCESS')
  expect((await scan({ checkTime: `${Date.now() - hour}` })).message).toContain('过期')
  expect((await scan({ shopId: '12' })).message).toContain('所属门店')

  const { attendanceRecords, shiftSchedules } = firstOf(await listRecords(beautician, `userIds=${me.id}&shopId=${shopId}`))
  expect(attendanceRecords).toMatchObject([{ checkDate: today, shift: { name: shift.name } }])
  expect(attendanceRecords![0]!.checkOutTime).toBeUndefined()
  expect(shiftSchedules).toMatchObject([{ shiftId: shift.id }])

  expect((await ask(beautician, link, { appCheckSn: '', crmSn: '' })).code).toBe('AUTHORITY_FAIL')
  expect((await ask(owner, link, { appCheckSn: '', crmSn: '' })).code).toBe('SUCCESS')
  expect((await scan()).code).toBe('NO_BIND_SN')
})

test.each<[string, [number, number][], [number, object][]]>([
  [
    'a check-out after midnight belongs to the day of the shift',
    [
      [0, 11.9],
      [1, 0.5],
    ],
    [[0, { checkOutTime: 24.5 }]],
  ],
  [
    'a double tap checks nobody out',
    [
      [0, 12],
      [0, 12.05],
    ],
    [[0, { checkOutTime: undefined }]],
  ],
  [
    'the last check-out counts',
    [
      [0, 12],
      [0, 20],
      [0, 21.5],
    ],
    [[0, { checkOutTime: 21.5 }]],
  ],
  ['a first scan after the end of the shift is a check-out', [[0, 22]], [[0, { checkInTime: undefined, checkOutTime: 22 }]]],
  [
    'the next day begins with its shift',
    [
      [0, 12],
      [0, 21],
      [1, 11],
    ],
    [
      [0, { checkOutTime: 21 }],
      [1, { checkInTime: 35 }],
    ],
  ],
  [
    'the next day begins even if nobody has checked out',
    [
      [0, 12],
      [1, 11],
    ],
    [
      [0, { checkOutTime: undefined }],
      [1, { checkInTime: 35 }],
    ],
  ],
])('%s', (_, scans, expected) => {
  const first = midnight(today, 30)
  const [late] = shiftsOf(salon).where(each => each.shopId === shopId && each.shortName === '晚')
  const days = [0, 1].map(shift => openWorkDay(salon, newest, midnight(first, shift)))
  for (const each of days) Object.assign(each, { plan: createSchedule(each, late), attendanceRecords: [] })
  for (const [date, time] of scans) checkInOrOut(salon, newest, midnight(first, date) + time * hour)
  for (const [date, times] of expected) {
    const moments = Object.entries(times).map(([name, time]) => [name, time === undefined ? undefined : first + time * hour])
    const { attendanceRecords } = days[date]!
    expect(attendanceRecords).toHaveLength(1)
    expect(attendanceRecords[0]).toEqual(expect.objectContaining(Object.fromEntries(moments.filter(([, time]) => time))))
    for (const [name, time] of moments) if (!time) expect(attendanceRecords[0]).not.toHaveProperty(name as string)
  }
})

test('only managers plan shifts and holidays, for coming days without records', async () => {
  const date = midnight(today, 40)
  const target = ({ id: userId, name: userName }: Staff, shiftDate = date) => ({ shopId, userId, userName, shiftDate })
  const shift = firstOf(shiftsOf(salon).where(each => each.shopId === shopId))
  const plan = (person: typeof owner, fields: object) =>
    ask(person, `POST ${path}/shift_schedule`, { type: 'NORMAL', shiftId: shift.id, userScheduleList: [target(newest)], ...fields })

  expect((await plan(adviser, {})).code).toBe('AUTHORITY_FAIL')
  const ofOtherShop = firstOf(salon.staff.where(each => each.shopId === 12))
  expect((await plan(owner, { userScheduleList: [target(newest), target(ofOtherShop)] })).code).toBe('AUTHORITY_FAIL')
  expect((await plan(owner, { userScheduleList: [target(newest), target(newest, today - day)] })).message).toContain('过去时间')
  expect((await plan(owner, { shiftId: 1 })).code).toBe('SHIFT_NOT_EXITS')
  const listPlans = () => salon.workDays.filter(each => each.userId === newest.id && each.date === date).flatMap(each => each.plan ?? [])
  expect(listPlans()).toEqual([])
  expect((await plan(headOffice, {})).code).toBe('SUCCESS')
  expect(listPlans()).toMatchObject([{ shiftId: shift.id }])
  const { id: replaced } = firstOf(listPlans())
  await plan(headOffice, {})
  expect((await ask(owner, `DELETE ${path}/shift_schedule`, { ids: [replaced] })).code, 'replaced by a colleague').toBe('SCHEDULE_REFUSED')

  const holidays = `${path}/vocation_schedule`
  const listHolidays = async () =>
    (await ask<ShopHoliday[]>(owner, `GET ${holidays}?shopId=${shopId}`)).content.filter(each => each.checkDate === date)
  expect((await ask(adviser, `POST ${holidays}`, [{ shopId, checkDate: date }])).code).toBe('AUTHORITY_FAIL')
  for (const _ of [1, 2]) expect((await ask(owner, `POST ${holidays}`, [{ shopId, checkDate: date }])).code).toBe('SUCCESS')
  const holidaysOfDay = await listHolidays()
  expect(holidaysOfDay).toHaveLength(1)
  const holiday = firstOf(holidaysOfDay)
  expect((await ask(adviser, `DELETE ${holidays}/${holiday.id}`)).code).toBe('AUTHORITY_FAIL')
  expect((await ask(owner, `DELETE ${holidays}/${holiday.id}`)).code).toBe('SUCCESS')
  expect(await listHolidays()).toEqual([])
})

test('a schedule can’t drop a booking, whether it is a day off, another shift or an earlier end of the shift', async () => {
  const findShift = (name: string) => firstOf(shiftsOf(salon).where(each => each.shopId === shopId && each.shortName === name))
  const early = findShift('早')
  const late = findShift('晚')
  const date = midnight(today, 50)
  const workDay = openWorkDay(salon, newest, date)
  workDay.plan = createSchedule(workDay, late)
  const known = firstOf(salon.reservations.where(each => each.shopId === shopId && !!each.customerId))
  const times = { startTime: date + 19.5 * hour, endTime: date + 20.5 * hour }
  salon.reservations.add({ ...known, ...times, userId: newest.id, status: 'NORMAL', isOccupy: 'N' })

  const userScheduleList = [{ shopId, userId: newest.id, userName: newest.name, shiftDate: date }]
  const plan = (fields: object) => ask(owner, `POST ${path}/shift_schedule`, { userScheduleList, ...fields })
  const changeShift = (checkOutTime: string) => ask(owner, `POST ${path}/shift_config`, [{ ...late, checkOutTime }])
  const refused = [await plan({ type: 'VOCATION' }), await plan({ type: 'NORMAL', shiftId: early.id }), await changeShift('20:00')]
  for (const { message } of refused) expect(message).toContain('该员工当天存在未结算预约！19:30 ')
  expect(workDay.plan.shift).toMatchObject({ checkOutTime: late.checkOutTime })
  expect((await changeShift('20:30')).code).toBe('SUCCESS')
  expect((await changeShift(late.checkOutTime)).code).toBe('SUCCESS')
})

test('planned days take over the new times of a shift', async () => {
  const shifts = `${path}/shift_config`
  const list = async () =>
    (await ask<ShiftConfig[]>(owner, `GET ${shifts}?shopId=${shopId}`)).content.filter(({ name }) => name === '周末班')
  const weekend = { name: '周末班', shopId, checkInTime: '11:00', checkOutTime: '20:00' }
  expect((await ask(adviser, `POST ${shifts}`, [weekend])).code).toBe('AUTHORITY_FAIL')
  expect((await ask(owner, `POST ${shifts}`, [{ ...weekend, checkOutTime: '10:00' }])).code).toBe('INVALID_PARAMS')
  expect((await ask(owner, `POST ${shifts}`, [weekend])).code).toBe('SUCCESS')
  const { id } = firstOf(await list())
  const planned = openWorkDay(salon, newest, midnight(today, 41))
  planned.plan = createSchedule(planned, shiftsOf(salon).get(id))
  await ask(owner, `POST ${shifts}`, [{ ...weekend, id, checkOutTime: '19:30' }])
  expect(planned.plan.shift).toMatchObject({ checkOutTime: '19:30' })
  expect((await ask(adviser, `DELETE ${shifts}/${id}`)).code).toBe('AUTHORITY_FAIL')
  expect((await ask(owner, `DELETE ${shifts}/${id}`)).code).toBe('SUCCESS')
  expect((await ask(owner, `POST ${shifts}`, [{ ...weekend, id }])).code).toBe('NOT_FOUND')
  expect(await list()).toMatchObject([{ status: 'DELETED' }])
})

test('a remark doesn’t change times, and a second one replaces the first', async () => {
  const me = staffOf(adviser)
  const past = openWorkDay(salon, me, midnight(today, -20))
  past.attendanceRecords = []
  for (const remark of ['送医', '送急诊']) {
    expect((await ask(adviser, `POST ${path}/attendance_record/add`, { remark, checkDate: past.date })).code).toBe('SUCCESS')
  }
  expect(past.attendanceRecords).toMatchObject([{ remark: '送急诊' }])
  const { id } = firstOf(past.attendanceRecords)
  const change = (person: typeof owner, remark: string) =>
    ask(person, `PATCH ${path}/attendance_record/${id}`, { remark, checkInTime: past.date + 9 * hour })
  expect((await change(owner, '旷工')).code).toBe('AUTHORITY_FAIL')
  expect((await change(adviser, '')).code).toBe('INVALID_PARAMS')
  expect((await change(adviser, '已补假条')).code).toBe('SUCCESS')
  expect(past.attendanceRecords).toEqual([{ id, checkDate: past.date, remark: '已补假条' }])
})
