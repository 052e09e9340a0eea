/*
 * Measures an adviser's page for a large day: showing 120 customers, scrolling through them,
 * opening the plans of one group and typing in a plan. A replaced `fetch` in the page makes up the
 * beauticians and their bookings. Its first answer for the day is a failure, which brings up the
 * retry button whose tap is then timed. The steps build on each other, so their order matters.
 */
import { measureTap, measureTyping } from '../steps/measure.mjs'
import { twoFrames, visit } from '../steps/visit.mjs'

/** Runs in the page: gives the adviser 10 beauticians with 12 customers each. The first request for their day fails. */
function answerLargeDay() {
  // The helpers stand inside the function because only its own source is sent to the page; names
  // from this module don't exist there.
  const item = (name, num, amount) => ({ item: [{ no: 'S1', name }], num, amount })
  /** Returns the line of a beautician's booking in an adviser's day. `index` counts the bookings of the same beautician from 0. */
  const createLine = (beauticianId, index) => ({
    userId: beauticianId,
    userName: `美容师${beauticianId}`,
    reservationId: beauticianId * 100 + index,
    reservationTime: `${10 + (index % 10)}:00`,
    reservationStatus: '未到店',
    reservationStatusValue: 'NORMAL',
    itemTypes: ['reservation'],
    viTags: ['VI-XSQ'],
    bedNo: '301室/A床',
    cashKpi: 1280,
    serviceKpi: 298,
    purchaseKpi: 2530,
    kpi: 298,
    customer: {
      id: beauticianId * 100 + index,
      name: `顾客${index}`,
      stage: 'MEMBER',
      classifyCode: 'VALUE_A',
      classifySubCode: 'SKIN_DRY',
    },
    items: [item('深层补水护理', 10, 25300)],
    surpriseItems: [item('身体乳', 1, 15800)],
    serviceItems: [item('焕颜护理', 1, 29800)],
    serviceSurpriseItems: [],
  })
  const { fetch } = window
  let requests = 0
  window.fetch = async (url, options) => {
    const address = String(url)
    if (address.includes('/report/day/second')) {
      // The count is 0 only for the first request, which fails as if offline. The retry and later
      // requests get the lines below.
      if (!requests++) throw new TypeError('offline')
      const ids = new URL(address, location.href).searchParams.get('userIds').split(',').map(Number)
      // Booking ids stay unique while a beautician has at most 100 lines: 9001 gets 900100 to
      // 900111, and 9002 starts at 900200.
      const data = ids.flatMap(id => Array.from({ length: 12 }, (_, index) => createLine(id, index)))
      return new Response(JSON.stringify({ code: 'SUCCESS', success: true, content: { data, otherData: [{}] } }))
    }
    const response = await fetch(url, options)
    if (!address.includes('/metadata')) return response
    const reply = await response.json()
    const adviser = reply.content?.user?.find(({ groupUserNos }) => groupUserNos)
    // The first user with `groupUserNos` counts as the adviser. The empty object lets this line
    // pass when there is none; the users then stay as they are.
    const { groupNo: groupSubNo, shopId } = adviser ?? {}
    const beauticians = Array.from({ length: 10 }, (_, place) => ({
      id: 9001 + place,
      no: `${901 + place}`,
      name: `美容师${place}`,
      shopId,
      groupSubNo,
      status: 'NORMAL',
    }))
    // The made-up beauticians take the place of the adviser's own group, so that the page asks for
    // the ids 9001 to 9010.
    if (adviser) reply.content.user = [...reply.content.user.filter(user => user.groupSubNo !== groupSubNo), ...beauticians]
    // `response` can't be returned any more, since its body has been read.
    return new Response(JSON.stringify(reply))
  }
}

export const measure = visit('/_/as/13800000003', async ({ page, scroll }) => {
  await page.addInitScript(answerLargeDay)
  await page.goto('/_/as/13800000003?to=/#/pagesG/more/adviserPhase')
  const retry = page.getByRole('button', { name: '重试' })
  await retry.waitFor()
  // Waits until the code of the layers has loaded in the background.
  await page.waitForTimeout(3000)
  // No network is involved in this answer, so the time is that of the page's own work.
  const opening = await measureTap(page, retry, '.day-line')
  const scrolling = await scroll()
  // The headings of the groups are far apart. Scrolls to the top, where one is always visible.
  await page.locator('.adviser-phase .refresh-list').evaluate(list => list.scrollTo(0, 0))
  await page.waitForTimeout(1000)
  const planning = await measureTap(page, page.locator('.block-head').first(), '.plan-card')
  await page.waitForTimeout(1000)
  // The field belongs to the plans opened above. It is tapped before the typing is measured at the
  // end.
  const reason = page.getByRole('textbox', { name: '程度/原因' }).first()
  await reason.tap()
  await page.waitForTimeout(1000)
  return [
    { name: 'A tap that shows 10 beauticians with 120 customers', value: opening, limit: 250 },
    { name: 'A frame while they scroll', value: scrolling, limit: twoFrames },
    { name: 'A tap that opens the plans of 12 customers', value: planning, limit: 150 },
    { name: 'A letter typed in a plan', value: await measureTyping(page, '[aria-label="程度/原因"]'), limit: 50 },
  ]
})
