import { measureTap } from '../steps/measure.mjs'
import { visit } from '../steps/visit.mjs'

const twoFrames = 33.4

/** Answers in the page with the records of so many employees in this month, when a button at its upper edge is tapped. */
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
  // encoded before the measurement, as it comes from the network
  const answer = new TextEncoder().encode(JSON.stringify({ code: 'SUCCESS', content, count: employees }))
  const button = Object.assign(document.createElement('button'), { textContent: 'Answer', style: 'position:fixed;top:0;left:45%;z-index:9999' })
  document.body.append(button)
  const tapped = new Promise(resolve => button.addEventListener('click', resolve, { once: true }))
  window.fetch = (url, options) => (String(url).includes('attendance_record') ? tapped.then(() => new Response(answer)) : fetch(url, options))
}

/** Opens the page, and measures the time from the answer until an element that matches `selector` can be tapped. */
async function measureAnswer(page, employees, selector) {
  await page.evaluate(answerWith, employees)
  await page.getByRole('button', { name: '考勤', exact: true }).first().tap()
  await page.waitForTimeout(3000)
  return measureTap(page, page.getByRole('button', { name: 'Answer' }), selector, true)
}

export const measure = [
  visit('/_/as/13800000002', async ({ page, scroll }) => [
    { name: 'The answer with the roster of 60 employees', value: await measureAnswer(page, 60, '.roster-cell'), limit: 250 },
    { name: 'A frame while the roster scrolls down', value: await scroll(), limit: twoFrames },
    { name: 'A frame while the roster scrolls across', value: await scroll({ xDistance: -600, speed: 800 }), limit: twoFrames },
  ]),
  visit('/_/as/13800000004', async ({ page }) => [
    { name: 'The answer with the own month', value: await measureAnswer(page, 1, '.month-calendar .note:not(:empty)'), limit: 100 },
  ]),
]
