import { twoFrames, visit } from '../steps/visit.mjs'

const shift = { name: '早班', shortName: '早', checkInTime: '10:00', checkOutTime: '19:00' }

function createReply(employees) {
  const now = new Date()
  const days = Array.from({ length: 31 }, (_, index) => +new Date(now.getFullYear(), now.getMonth(), index + 1))
  const content = Array.from({ length: employees }, (_, row) => ({
    userId: row + 1,
    userName: `美容师${row}`,
    shiftSchedules: days.map((shiftDate, index) => ({
      id: row * 31 + index,
      type: (row + index) % 7 ? 'NORMAL' : 'VOCATION',
      shiftDate,
      shift,
    })),
    attendanceRecords: days
      .filter(day => day < now)
      .map((checkDate, index) => ({
        id: row * 31 + index,
        checkDate,
        checkInTime: checkDate,
        checkOutTime: checkDate + 1,
        status: 'NORMAL',
        checkStatus: (row + index) % 5 ? 'NORMAL' : 'LATE',
        shift,
      })),
  }))
  return { content, count: employees }
}

/**
 * Opens the page 考勤, which shows a shop's owner the roster, and other users their own month. The reply with the data of this number of
 * employees is held back until `measureReply` is called.
 */
async function openAttendance({ page, holdReplyTo }, employees) {
  await holdReplyTo('attendance_record', createReply(employees))
  await page.getByRole('button', { name: '考勤', exact: true }).first().tap()
}

export const measure = [
  visit('/_/as/13800000002', async actions => {
    await openAttendance(actions, 60)
    return [
      { name: 'The reply with the roster of 60 employees', value: await actions.measureReply('.roster-cell'), limit: 250 },
      { name: 'A frame while the roster scrolls down', value: await actions.scroll(), limit: twoFrames },
      { name: 'A frame while the roster scrolls across', value: await actions.scroll({ xDistance: -600, speed: 800 }), limit: twoFrames },
    ]
  }),
  visit('/_/as/13800000004', async actions => {
    await openAttendance(actions, 1)
    return [
      { name: "The reply with the user's own month", value: await actions.measureReply('.month-calendar .note:not(:empty)'), limit: 100 },
    ]
  }),
]
