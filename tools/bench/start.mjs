import { measureOpening } from '../steps/measure.mjs'
import { figures } from './home.mjs'

const form = 'input[placeholder=请输入员工账号]'

/** Measures how soon the sign-in form is shown, and the size of the code that is loaded for the form and for the home page. */
export async function measure({ measureAlternately }) {
  const opening = { web: page => measureOpening(page, '/', form), bare: page => measureOpening(page, '/', 'input') }
  const withSlowConnection = work => (page, devtools) => simulateSlowConnection(devtools).then(() => work(page))

  const size = await measureAlternately({ web: measureCodeUntilForm(opening.web), bare: measureCodeUntilForm(opening.bare) }, 1)
  const home = await measureAlternately({ web: measureHomeCode }, 1)
  const time = await measureAlternately(opening)
  const slow = await measureAlternately({ web: withSlowConnection(opening.web), bare: withSlowConnection(opening.bare) })
  return [
    { name: 'Code and styles until the sign-in form', value: size.web, bare: size.bare, limit: 110, unit: 'KB' },
    { name: 'Code and styles that home adds to them', value: home.web, limit: 45, unit: 'KB' },
    { name: 'Time until the sign-in form', value: time.web, bare: time.bare, limit: 2.5 * time.bare },
    { name: 'Time until the sign-in form on a slow line', value: slow.web, bare: slow.bare, limit: 2000 },
  ]
}

/** Returns the compressed size in KB of all loaded scripts and style sheets, by name. */
const getLoadedFiles = page =>
  page.evaluate(() => {
    const files = performance
      .getEntries()
      .filter(({ name, entryType }) => entryType === 'navigation' || (entryType === 'resource' && /\.(js|css)$/.test(name)))
    return Object.fromEntries(files.map(({ name, encodedBodySize }) => [name, encodedBodySize / 1024]))
  })

const sum = files => Object.values(files).reduce((sum, size) => sum + size, 0)

const measureCodeUntilForm = open => async page => {
  await open(page)
  return sum(await getLoadedFiles(page))
}

/** Returns the compressed size, in KB, of the scripts and style sheets that only the home page loads. */
async function measureHomeCode(page) {
  await measureOpening(page, '/', form)
  await page.waitForTimeout(1000)
  const before = await getLoadedFiles(page)
  await page.goto('/_/as/13800000003')
  await page.locator(figures).first().waitFor()
  const files = Object.entries(await getLoadedFiles(page)).filter(([name]) => name.includes('/assets/') && !(name in before))
  return sum(Object.fromEntries(files))
}

async function simulateSlowConnection(devtools) {
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: 1_600_000 / 8,
    uploadThroughput: 750_000 / 8,
  })
}
