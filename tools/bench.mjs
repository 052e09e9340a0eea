/**
 * Measures the app's performance and compares it with a bare page of the same framework. The CPU is slowed down so that the
 * bare page is as fast as it was on the machine on which the limits were set.
 *
 *   npm run bench                  all measurements with their limits
 *   npm run bench -- start         only those in tools/bench/start.mjs
 *   npm run bench -- --json        a list of { name, value, limit, unit }
 *
 * To add measurements, add a file to tools/bench/. Most use `visit` (see steps/visit.mjs); others export a function that
 * receives `measureAlternately` (see steps/phones.mjs).
 */
import { readdirSync } from 'node:fs'
import { readArguments } from './steps/arguments.mjs'
import { ensureBrowser } from './steps/browser.mjs'
import { buildWhenChanged } from './steps/build.mjs'
import { ensurePackages } from './steps/packages.mjs'
import { runCommand, UserError } from './steps/processes.mjs'

// The simulated phones are in Shanghai, like the demo salon.
process.env.TZ = 'Asia/Shanghai'

await runCommand(async () => {
  const files = readdirSync('tools/bench')
    .filter(file => file.endsWith('.mjs'))
    .map(file => file.slice(0, -4))
  const usage = `There are --json and these measurements: ${files.join(', ')}.`
  const { values, positionals } = readArguments({ options: { json: { type: 'boolean' } }, allowPositionals: true }, usage)
  const unknown = positionals.find(name => !files.includes(name))
  if (unknown) throw new UserError(`Unknown measurement '${unknown}'. ${usage}`)
  const print = process.stdout.write.bind(process.stdout)
  // Redirects all other output, so that the standard output contains only JSON.
  process.stdout.write = process.stderr.write.bind(process.stderr)

  await ensurePackages()
  await ensureBrowser()
  // Creates all builds first, because they would slow the measurements down.
  for (const form of ['bare', 'web', 'kit', 'package', 'phone']) await buildWhenChanged(form)
  const { openPhones } = await import('./steps/phones.mjs')
  const phones = openPhones()
  const { measureFirstOpening, sites } = await import('./bench/pages.mjs')
  const { calibrateSlowdown, secondFastest } = await import('./steps/measure.mjs')
  const taps = []
  for (let time = 0; time < 5; time++) taps.push(await phones.measureOnce('bare', measureFirstOpening(sites.bare)))
  const bare = secondFastest(taps)
  console.log(
    `A bare page answers a tap after ${round(bare)} ms here. The processor is slowed down ${round(calibrateSlowdown(bare))} times.`,
  )
  // The memory measurement is in "pages" and takes the longest, so it starts first.
  const themes = new Set(['pages', ...files])
  const waiting = []
  for (const theme of positionals.length ? positionals : themes) {
    const { measure } = await import(`./bench/${theme}.mjs`)
    waiting.push(...[measure].flat().map(measure => ({ theme, measure })))
  }

  const figures = []
  /** Runs one measurement after another until none is waiting. Called several times at once, so that measurements run in parallel. */
  async function runWaitingMeasurements() {
    for (let next; (next = waiting.shift());) {
      try {
        const found = await next.measure(phones)
        if (!values.json) print(found.map(formatFigure).join(''))
        figures.push(...found)
      } catch (error) {
        console.error(`tools/bench/${next.theme}.mjs could not measure.`, error)
        process.exitCode = 1
      }
    }
  }
  // Measurements that run in parallel pause each other's browsers. This isn't possible on Windows, so only one runs at a time there.
  await Promise.all(Array.from({ length: process.platform === 'win32' ? 1 : 4 }, runWaitingMeasurements))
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

function formatFigure({ name, value, bare, limit, unit = 'ms' }) {
  const measured = `${round(value)} ${unit}`.padStart(10)
  const beside = (bare === undefined ? '' : `bare page ${round(bare)}`).padEnd(17)
  return `${name.padEnd(48)}${measured}   ${beside}at most ${round(limit)}${round(value) > round(limit) ? '  MISSED' : ''}\n`
}
