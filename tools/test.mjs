/**
 * Checks format, types and lint, and runs unit tests and end-to-end tests in a browser. As much as possible runs at the same time, but
 * the end-to-end tests wait for the builds.
 *
 *   npm test
 *   npm test -- tests/booking.spec.ts     only these end-to-end tests; takes the options of Playwright, too
 *   TEST_TIME="2027-01-31 21:30" npm test -- tests
 *                                         all end-to-end tests, as if they ran at this time in Shanghai
 *
 * Without TEST_TIME, all tests run as if it were an afternoon in the middle of a month (`findUsualTime`); with TEST_TIME=now, at the real
 * time.
 */
import { existsSync, readFileSync } from 'node:fs'
import { stripVTControlCharacters } from 'node:util'
import { buildWhenChanged } from './steps/build.mjs'
import { ensureBrowser } from './steps/browser.mjs'
import { planChecks } from './steps/machine.mjs'
import { ensurePackages } from './steps/packages.mjs'
import { runCommand, runProgram, nodeProgram, UserError } from './steps/processes.mjs'

const allForms = ['web', 'package', 'phone', 'kit']
let passed = 0
let failed = 0
/** Output of the failed checks. It is printed at the end, where the list of end-to-end tests doesn't hide it. */
const failures = []

await runCommand(async () => {
  await ensurePackages()
  await ensureBrowser()
  const time = process.env.TEST_TIME || findUsualTime()
  if (time !== 'now') moveClock(time)

  const chosenTests = process.argv.slice(2)
  if (chosenTests.length) {
    const { ok, output } = await build(findForms(chosenTests))
    if (!ok) throw new UserError(output)
    const tests = await runProgram(nodeProgram('@playwright/test/cli.js', 'test', ...chosenTests), { aloud: true })
    process.exit(tests.ok ? 0 : 1)
  }

  console.log('Checking format, types, lint, unit tests and builds.')
  const checks = Object.entries({
    Lint: nodeProgram('eslint/bin/eslint.js', '--concurrency', '2', '.'),
    Types: nodeProgram('vue-tsc/bin/vue-tsc.js', '--noEmit'),
    Format: nodeProgram('prettier/bin/prettier.cjs', '--check', '.'),
    'Unit tests': nodeProgram('vitest/vitest.mjs', 'run'),
  })
  async function runNextChecks() {
    for (let next; (next = checks.shift());) await check(next[0], () => runProgram(next[1]))
  }
  await Promise.all([
    // The end-to-end tests need the builds and take the longest.
    check('Builds', () => build(allForms)).then(
      areBuilt => areBuilt && runProgram(nodeProgram('@playwright/test/cli.js', 'test', '--retries=1'), { aloud: true }).then(addToTotals),
    ),
    ...Array.from({ length: planChecks().checks }, runNextChecks),
  ])

  for (const failure of failures) console.log(`\n${failure}`)
  console.log(`\n${passed} passed, ${failed} failed`)
  if (failed) process.exit(1)
})

/**
 * Returns 14:30 on the next Wednesday between the 15th and the 21st of a month, in Shanghai, such as "2027-01-20 14:30". The result of the
 * tests then doesn't depend on when they run.
 */
function findUsualTime() {
  for (let time = Date.now(); ; time += 24 * 3600_000) {
    // Shanghai is always eight hours ahead of UTC.
    const day = new Date(time + 8 * 3600_000)
    const usualTime = `${day.toISOString().slice(0, 10)} 14:30`
    const isInMiddle = day.getUTCDate() >= 15 && day.getUTCDate() <= 21
    if (isInMiddle && day.getUTCDay() === 3 && readTime(usualTime) > Date.now()) return usualTime
  }
}

/** Returns a time such as "2027-01-31 21:30" in Shanghai in milliseconds, or `NaN` if it is invalid. */
function readTime(time) {
  return Date.parse(`${time.replace(' ', 'T')}+08:00`)
}

/**
 * Makes the Node.js programs that this command starts run as if it were another time, such as "2027-01-31 21:30" in Shanghai. Browsers keep
 * the real time. The end-to-end tests move the clock of each page themselves (`tests/support/servers.ts`).
 */
function moveClock(time) {
  const offset = readTime(time) - Date.now()
  if (!offset) throw new UserError(`TEST_TIME must be "now" or a time such as "2027-01-31 21:30", not "${time}".`)
  process.env.CLOCK_OFFSET = String(offset)
  process.env.NODE_OPTIONS = `${process.env.NODE_OPTIONS ?? ''} --import ${new URL('steps/moved-clock.mjs', import.meta.url)}`
}

/**
 * Returns which forms of the app, such as "web" and "phone", have to be built for the chosen end-to-end tests; all forms if no test file is
 * chosen. Tests of the phone app import `support/phone`, and tests of single components `support/kit`.
 */
function findForms(chosenTests) {
  const files = chosenTests.filter(name => name.endsWith('.spec.ts') && existsSync(name)).map(name => readFileSync(name, 'utf8'))
  const isImported = name => files.some(text => text.includes(`/support/${name}'`))
  return files.length ? ['web', ...(isImported('phone') ? ['package', 'phone'] : []), ...(isImported('kit') ? ['kit'] : [])] : allForms
}

async function build(forms) {
  try {
    for (const form of forms) await buildWhenChanged(form)
    return { ok: true, output: '' }
  } catch (error) {
    if (!(error instanceof UserError)) throw error
    return { ok: false, output: error.message }
  }
}

/** Runs a check and prints its result. `work` resolves with `ok` and `output`, like `runProgram`. Returns whether the check passed. */
async function check(name, work) {
  const start = Date.now()
  const result = await work()
  console.log(`  ${result.ok ? 'ok    ' : 'FAILED'}  ${name}, ${Math.round((Date.now() - start) / 1000)} s`)
  if (!result.ok) failures.push(`${name}:\n${result.output.trim()}`)
  addToTotals(result)
  return result.ok
}

/** Adds the numbers of passed and failed tests in a check's output to the totals. A check without these numbers counts as one test. */
function addToTotals({ ok, output }) {
  const text = stripVTControlCharacters(output)
  const count = result => Number([...text.matchAll(new RegExp(`^ +(?:Tests .*?)?(\\d+) ${result}\\b`, 'gm'))].at(-1)?.[1] ?? 0)
  passed += count('passed') || Number(ok)
  failed += ok ? 0 : count('failed') || 1
}
