import { measureTap } from '../steps/measure.mjs'
import { visit } from '../steps/visit.mjs'

const twoFrames = 33.4

/** Answers in the page with the records of so many employees in this month. */
function answerWith(employees) {
  const { fetch } = window
  const date = new Date()
  const days = Array.from({ length: 31 }, (_, place) => new Date(date.getFullYear(), date.getMonth(), place + 1).getTime())
  const shift = { name: '早班', shortName: '早', checkInTime: '10:00', checkOutTime: '19:00' }
  const content = Array.from({ length: employees }, (_, row) => ({
    userId: row + 1,
    userName: `美容师${row}`,
    shiftSchedules: days.map((shiftDate, place) => ({ id: row * 31 + place, type: (row + place) % 7 ? 'NORMAL' : 'VOCATION', shiftDate, shift })),
    attendanceRecords: days.filter(day => day < date).map((checkDate, place) => ({
      id: row * 31 + place, checkDate, checkInTime: checkDate, checkOutTime: checkDate + 1, status: 'NORMAL',
      checkStatus: (row + place) % 5 ? 'NORMAL' : 'LATE', shift,
    })),
  }))
  const answer = JSON.stringify({ code: 'SUCCESS', content, count: employees })
  window.fetch = (url, options) => (String(url).includes('attendance_record') ? Promise.resolve(new Response(answer)) : fetch(url, options))
}

/** Opens the page once, so that its code is there, and measures the next time. */
async function measureTile(page, employees, selector) {
  await page.evaluate(answerWith, employees)
  const tile = page.getByRole('button', { name: '考勤', exact: true }).first()
  await tile.tap()
  await page.locator(selector).first().waitFor()
  await page.goBack()
  await page.waitForTimeout(2000)
  return measureTap(page, tile, selector)
}

export const measure = [
  visit('/_/as/13800000002', async ({ page, scroll }) => [
    { name: 'A tap that opens the roster of 60 employees', value: await measureTile(page, 60, '.roster-cell'), limit: 250 },
    { name: 'A frame while the roster scrolls down', value: await scroll(), limit: twoFrames },
    { name: 'A frame while the roster scrolls across', value: await scroll({ xDistance: -600, speed: 800 }), limit: twoFrames },
  ]),
  visit('/_/as/13800000004', async ({ page }) => [
    { name: 'A tap that opens the own month', value: await measureTile(page, 1, '.month-calendar .note:not(:empty)'), limit: 100 },
  ]),
]
