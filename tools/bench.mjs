/**
 * Measures how fast the app is, beside a bare page of the same framework. The processor is slowed down four times, or as many
 * as make that page as slow as it was when the limits were set.
 *
 *   npm run bench                  all figures, each with its limit
 *   npm run bench -- start         those of tools/bench/start.mjs
 *   npm run bench -- --json        a list of { name, value, limit, unit }
 *
 * An area adds a small file of its own in tools/bench/; how, stands at the head of steps/visit.mjs. What isn't a visit to
 * a page is a function in such a file: it is given `inTurn`, which takes measurements on the builds they are named after.
 */
import { readdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { installBrowser } from './steps/browser.mjs'
import { buildWhenChanged } from './steps/build.mjs'
import { installPackages } from './steps/packages.mjs'
import { command } from './steps/processes.mjs'

await command(async () => {
  const { values, positionals } = parseArgs({ options: { json: { type: 'boolean' } }, allowPositionals: true })
  const print = process.stdout.write.bind(process.stdout)
  // what else is said must not get between the figures
  process.stdout.write = process.stderr.write.bind(process.stderr)

  await installPackages()
  await installBrowser()
  // beforehand, since a build would disturb whatever is being timed
  for (const form of ['bare', 'web', 'kit', 'package', 'phone']) await buildWhenChanged(form)
  const { openPhones } = await import('./steps/phones.mjs')
  const phones = openPhones()
  const { opened, sites } = await import('./bench/pages.mjs')
  const { matchPhone } = await import('./steps/measure.mjs')
  const taps = []
  for (let time = 0; time < 5; time++) taps.push(await phones.once('bare', opened(sites.bare)))
  // one of the quicker ones, since a frame missed now and then says nothing about the machine
  const bare = taps.toSorted((a, b) => a - b)[1]
  console.log(`A bare page answers a tap after ${round(bare)} ms here. The processor is slowed down ${round(matchPhone(bare))} times.`)
  const files = readdirSync('tools/bench').filter(file => file.endsWith('.mjs')).map(file => file.slice(0, -4))
  // its memory takes the longest
  const themes = new Set(['pages', ...files])
  const waiting = []
  for (const theme of positionals.length ? positionals : themes) {
    const { measure } = await import(`./bench/${theme}.mjs`)
    waiting.push(...[measure].flat().map(measure => ({ theme, measure })))
  }

  const figures = []
  async function work() {
    for (let next; (next = waiting.shift()); ) {
      try {
        const found = await next.measure(phones)
        if (!values.json) print(found.map(describe).join(''))
        figures.push(...found)
      } catch (error) {
        console.error(`tools/bench/${next.theme}.mjs could not measure.`, error)
        process.exitCode = 1
      }
    }
  }
  await Promise.all(Array.from({ length: 4 }, work))
  if (values.json) print(toJson(figures))
  await phones.close()
})

function round(value) {
  return Number(value.toPrecision(3))
}

function toJson(figures) {
  const list = figures.map(({ name, value, limit, unit = 'ms' }) => ({ name, value: round(value), limit: round(limit), unit }))
  return JSON.stringify(list, null, 2) + '\n'
}

function describe({ name, value, bare, limit, unit = 'ms' }) {
  const measured = `${round(value)} ${unit}`.padStart(10)
  const beside = (bare === undefined ? '' : `bare page ${round(bare)}`).padEnd(17)
  return `${name.padEnd(48)}${measured}   ${beside}at most ${round(limit)}${round(value) > round(limit) ? '  MISSED' : ''}\n`
}
