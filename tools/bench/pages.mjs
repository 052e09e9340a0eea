import { memoryHeld, timeToAnswer } from '../steps/measure.mjs'

/** How pages open, and what they leave behind when they close. */
export async function measure({ inTurn }) {
  const tap = await inTurn({ web: page => onAgreement(page, open => open()), bare: page => onBarePage(page, open => open()) })
  const growth = await inTurn({ web: grown(onAgreement), bare: grown(onBarePage) }, 1)
  return [
    { name: 'A tap that opens a light page', value: tap.web, bare: tap.bare, limit: 100, unit: 'ms' },
    { name: 'Memory after 200 pages, more than after 20', value: growth.web, bare: growth.bare, limit: 10, unit: '%' },
  ]
}

async function onAgreement(page, work) {
  await page.goto('/')
  const close = page.getByRole('button', { name: '返回' })
  return work(() => timeToAnswer(page, page.getByRole('button', { name: '用户协议' }), '[aria-label=返回]'), () => close.tap())
}

async function onBarePage(page, work) {
  await page.goto('/')
  const close = page.getByRole('button', { name: '返回' })
  return work(() => timeToAnswer(page, page.getByRole('button', { name: '用户协议' }), 'p'), () => close.tap())
}

/** By how many percent memory has grown from the 20th to the 200th time that a page was opened and closed. */
const grown = onPage => (page, devtools) =>
  onPage(page, async (open, close) => {
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    let early = 0
    for (let count = 1; count <= 200; count++) {
      await open()
      await close()
      if (count === 20) early = await memoryHeld(devtools)
    }
    return ((await memoryHeld(devtools)) / early - 1) * 100
  })
