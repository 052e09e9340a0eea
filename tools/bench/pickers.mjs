import { showPiece, timeToAnswer } from '../steps/measure.mjs'

/** How soon what one picks from is there, and how soon it follows what is typed. */
export async function measure({ inTurn }) {
  const day = await inTurn({ kit: opened('date-picker', '一天', '.day') })
  const range = await inTurn({ kit: opened('date-picker', '跨年', '.day') })
  const name = await inTurn({ kit: opened('picker', '五千人', '.wheel') })
  const letter = await inTurn({ kit: searched('picker', '五千人', '.wheel li') })
  const staff = await inTurn({ kit: opened('org-selector', '两千名员工', '.search-field') })
  const initial = await inTurn({ kit: searched('org-selector', '两千名员工', '.employee-line .tick-chip-name') })
  return [
    { name: 'A tap that opens the date picker', value: day.kit, limit: 150, unit: 'ms' },
    { name: 'A tap that opens a range over two years', value: range.kit, limit: 150, unit: 'ms' },
    { name: 'A tap that opens a picker of 5,000 names', value: name.kit, limit: 150, unit: 'ms' },
    { name: 'A letter typed in the search of 5,000 names', value: letter.kit, limit: 50, unit: 'ms' },
    { name: 'A tap that opens a choice of 2,000 staff', value: staff.kit, limit: 150, unit: 'ms' },
    { name: 'A letter typed in the search of 2,000 staff', value: initial.kit, limit: 50, unit: 'ms' },
  ]
}

const opened = (piece, state, selector) => async page => timeToAnswer(page, await showPiece(page, piece, state), selector)

/** Types a letter; answers with the milliseconds until the first of the found texts is another one. */
const searched = (piece, state, selector) => async page => {
  await (await showPiece(page, piece, state)).tap()
  await page.getByRole('textbox', { name: '搜索' }).tap()
  await page.waitForTimeout(1000)
  await page.evaluate(selector => {
    const first = () => document.querySelector(selector)?.textContent
    window.found = new Promise(resolve =>
      addEventListener('keydown', ({ timeStamp }) => {
        const before = first()
        const { port1, port2 } = new MessageChannel()
        port1.onmessage = () => resolve(performance.now() - timeStamp)
        const look = () => (first() === before ? requestAnimationFrame(look) : port2.postMessage(''))
        requestAnimationFrame(look)
      }, { once: true, capture: true }))
  }, selector)
  await page.keyboard.press('z')
  return page.evaluate(() => window.found)
}
