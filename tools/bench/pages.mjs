import { timeToAnswer } from '../steps/measure.mjs'

/** The page that staff open from home to look at their own record, and the bare page's second one. */
export const sites = {
  web: { start: '/_/as/13800000004', open: '我的', shown: '[aria-label=返回]' },
  bare: { start: '/', open: '用户协议', shown: 'p' },
}

/** How pages open, and what they leave behind when they close. */
export const measure = [
  async ({ inTurn }) => {
    const tap = await inTurn({ web: opened(sites.web), bare: opened(sites.bare) })
    return [{ name: 'A tap that opens a light page', value: tap.web, bare: tap.bare, limit: 2 * tap.bare }]
  },
  async ({ inTurn }) => {
    const growth = await inTurn({ web: grown(sites.web), bare: grown(sites.bare) }, 1)
    return [{ name: 'Memory after 200 pages, more than after 20', value: growth.web, bare: growth.bare, limit: 10, unit: '%' }]
  },
]

const tap = (page, { open, shown }) => timeToAnswer(page, page.getByRole('button', { name: open }), shown)

/** The first opening after a start. The phone has the page's files and, from the third time on, their compiled code. */
export const opened = site => async page => {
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

/** By how many percent memory has grown from the 20th to the 200th time that the page was opened and closed. */
const grown = site => async (page, devtools) => {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.goto(site.start)
  // the code of the other pages comes while nobody taps
  await page.waitForTimeout(10_000)
  let early
  for (let count = 1; count <= 200; count++) {
    await page.getByRole('button', { name: site.open }).tap()
    await page.getByRole('button', { name: '返回' }).tap()
    if (count === 20) early = await memoryHeld(devtools)
  }
  return ((await memoryHeld(devtools)) / early - 1) * 100
}

/**
 * The bytes of memory that the page holds on to. What the browser compiles of its scripts doesn't count: that grows for
 * a while with every page, also the barest.
 */
async function memoryHeld(devtools) {
  const chunks = []
  const take = ({ chunk }) => chunks.push(chunk)
  devtools.on('HeapProfiler.addHeapSnapshotChunk', take)
  await devtools.send('HeapProfiler.collectGarbage')
  await devtools.send('HeapProfiler.takeHeapSnapshot')
  devtools.off('HeapProfiler.addHeapSnapshotChunk', take)

  const { snapshot, nodes } = JSON.parse(chunks.join(''))
  const { node_fields: fields, node_types: [kinds] } = snapshot.meta
  const [kind, size] = [fields.indexOf('type'), fields.indexOf('self_size')]
  let held = 0
  for (let node = 0; node < nodes.length; node += fields.length) {
    if (kinds[nodes[node + kind]] !== 'code') held += nodes[node + size]
  }
  return held
}
