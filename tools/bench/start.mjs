import { timeToOpen } from '../steps/measure.mjs'
import { figures } from './home.mjs'

const form = 'input[placeholder=请输入员工账号]'

/** How soon somebody can sign in. */
export async function measure({ inTurn }) {
  const opening = { web: page => timeToOpen(page, '/', form), bare: page => timeToOpen(page, '/', 'input') }
  const onSlowLine = work => (page, devtools) => slowLine(devtools).then(() => work(page))

  const size = await inTurn({ web: codeUntilForm(opening.web), bare: codeUntilForm(opening.bare) }, 1)
  const home = await inTurn({ web: codeOfHome }, 1)
  const time = await inTurn(opening)
  const slow = await inTurn({ web: onSlowLine(opening.web), bare: onSlowLine(opening.bare) })
  return [
    { name: 'Code and styles until the sign-in form', value: size.web, bare: size.bare, limit: 110, unit: 'KB' },
    { name: 'Code and styles that home adds to them', value: home.web, limit: 45, unit: 'KB' },
    { name: 'Time until the sign-in form', value: time.web, bare: time.bare, limit: 2.5 * time.bare },
    { name: 'Time until the sign-in form on a slow line', value: slow.web, bare: slow.bare, limit: 2000 },
  ]
}

/** The sizes by name of the code and styles that the browser has fetched so far, packed as they travel. */
const filesOf = page => page.evaluate(() => {
  const files = performance.getEntries().filter(({ name, entryType }) =>
    entryType === 'navigation' || (entryType === 'resource' && /\.(js|css)$/.test(name)))
  return Object.fromEntries(files.map(({ name, encodedBodySize }) => [name, encodedBodySize / 1024]))
})

const sum = files => Object.values(files).reduce((sum, size) => sum + size, 0)

const codeUntilForm = open => async page => {
  await open(page)
  return sum(await filesOf(page))
}

/** What comes between the sign-in form and the first figures of the day, on a phone that had nothing yet. */
async function codeOfHome(page) {
  await timeToOpen(page, '/', form)
  await page.waitForTimeout(1000)
  const before = await filesOf(page)
  await page.goto('/_/as/13800000003')
  await page.locator(figures).first().waitFor()
  const files = Object.entries(await filesOf(page)).filter(([name]) => name.includes('/assets/') && !(name in before))
  return sum(Object.fromEntries(files))
}

/** A line of 1.6 Mbit/s with a round trip of 150 ms. */
async function slowLine(devtools) {
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: 1_600_000 / 8,
    uploadThroughput: 750_000 / 8,
  })
}
