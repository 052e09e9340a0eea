import { measureTap } from '../steps/measure.mjs'

/**
 * Where the measurements open a page: `start` is the first page, `open` the button to tap, and `shown` an element of the opened page. That
 * element is far from the button, because the app ignores a second tap at the same place for a moment.
 */
export const sites = {
  web: { start: '/_/as/13800000004', open: '我的', shown: '.leave' },
  bare: { start: '/', open: '用户协议', shown: 'p' },
}

export const measure = [
  async ({ measureAlternately }) => {
    const tap = await measureAlternately({ web: measureFirstOpening(sites.web), bare: measureFirstOpening(sites.bare) })
    return [{ name: 'A tap that opens a light page', value: tap.web, bare: tap.bare, limit: 2 * tap.bare }]
  },
  async ({ measureAlternately }) => {
    const growth = await measureAlternately({ web: measureMemoryGrowth(sites.web), bare: measureMemoryGrowth(sites.bare) }, 1)
    return [{ name: 'Memory growth from 20 to 200 opened pages', value: growth.web, bare: growth.bare, limit: 10, unit: '%' }]
  },
]

const tap = (page, { open, shown }) => measureTap(page, page.getByRole('button', { name: open }), shown)

/**
 * Returns a function that measures how soon a page opens for the first time after the app's third start. From that start on,
 * browsers use cached compiled code.
 */
export const measureFirstOpening = site => async page => {
  let time
  for (const url of [site.start, '/', '/']) {
    await page.goto(url)
    await page.getByRole('button', { name: site.open }).waitFor()
    await page.waitForTimeout(1000)
    time = await tap(page, site)
    await page.waitForTimeout(500)
  }
  return time
}

/** Returns by how many percent memory grows between opening the page for the 20th and the 200th time. */
const measureMemoryGrowth = site => async (page, devtools) => {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.goto(site.start)
  // Waits until the code of the other pages has loaded in the background.
  await page.waitForTimeout(10_000)
  let early
  for (let count = 1; count <= 200; count++) {
    await page.getByRole('button', { name: site.open }).tap()
    await page.getByRole('button', { name: '返回' }).tap()
    if (count === 20) early = await getMemory(devtools)
  }
  return ((await getMemory(devtools)) / early - 1) * 100
}

/** Returns the page's memory in bytes, without compiled code, which grows with every page for a while. */
async function getMemory(devtools) {
  const chunks = []
  const take = ({ chunk }) => chunks.push(chunk)
  devtools.on('HeapProfiler.addHeapSnapshotChunk', take)
  await devtools.send('HeapProfiler.collectGarbage')
  await devtools.send('HeapProfiler.takeHeapSnapshot')
  devtools.off('HeapProfiler.addHeapSnapshotChunk', take)

  const { snapshot, nodes } = JSON.parse(chunks.join(''))
  const {
    node_fields: fields,
    node_types: [kinds],
  } = snapshot.meta
  const [kind, size] = [fields.indexOf('type'), fields.indexOf('self_size')]
  let held = 0
  for (let node = 0; node < nodes.length; node += fields.length) {
    if (kinds[nodes[node + kind]] !== 'code') held += nodes[node + size]
  }
  return held
}
