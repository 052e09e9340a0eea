/**
 * Measures how fast the app is, on a processor slowed four times, beside a bare page of the same framework.
 *
 *   npm run bench                  all figures, each with its limit
 *   npm run bench -- start         those of tools/bench/start.mjs
 *   npm run bench -- --json        a list of { name, value, limit, unit }
 *
 * To add figures, write a file in tools/bench/ with a function `measure`. It is given `inTurn`, which takes measurements
 * on the builds they are named after and answers with their medians; what they can call stands in steps/measure.mjs.
 */
import { readdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { installBrowser } from './steps/browser.mjs'
import { installPackages } from './steps/packages.mjs'
import { command } from './steps/processes.mjs'

await command(async () => {
  const { values, positionals } = parseArgs({ options: { json: { type: 'boolean' } }, allowPositionals: true })
  const print = process.stdout.write.bind(process.stdout)
  // what else is said must not get between the figures
  process.stdout.write = process.stderr.write.bind(process.stderr)

  await installPackages()
  await installBrowser()
  const { openBench } = await import('./steps/measure.mjs')
  const bench = await openBench()
  const themes = readdirSync('tools/bench').filter(file => file.endsWith('.mjs')).map(file => file.slice(0, -4))
  const figures = []
  for (const theme of positionals.length ? positionals : themes) {
    try {
      const { measure } = await import(`./bench/${theme}.mjs`)
      const found = await measure(bench)
      if (!values.json) print(found.map(describe).join(''))
      figures.push(...found)
    } catch (error) {
      console.error(`tools/bench/${theme}.mjs could not measure.`, error)
      process.exitCode = 1
    }
  }
  if (values.json) print(toJson(figures))
  await bench.close()
})

function round(value) {
  return Number(value.toPrecision(3))
}

function toJson(figures) {
  const list = figures.map(({ name, value, limit, unit }) => ({ name, value: round(value), limit: round(limit), unit }))
  return JSON.stringify(list, null, 2) + '\n'
}

function describe({ name, value, bare, limit, unit }) {
  const measured = `${round(value)} ${unit}`.padStart(10)
  const beside = (bare === undefined ? '' : `bare page ${round(bare)}`).padEnd(17)
  return `${name.padEnd(48)}${measured}   ${beside}at most ${round(limit)}${value > limit ? '  MISSED' : ''}\n`
}
