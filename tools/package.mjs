/**
 * Creates the package that phones install and publishes it on the upgrade server of `merchant/`.
 *
 *   npm run package -- --settings FILE [--version NAME]
 *
 * FILE is the installation's `settings.js`. PACKAGE_KEY is the private key for signing; without it, a key is created and
 * stored in `.cache/`.
 */
import { readFileSync } from 'node:fs'
import { readArguments } from './steps/arguments.mjs'
import { buildWhenChanged } from './steps/build.mjs'
import { ensurePackages } from './steps/packages.mjs'
import { runCommand, UserError } from './steps/processes.mjs'

const usage = 'Type: npm run package -- --settings FILE [--version NAME]'

await runCommand(async () => {
  const options = { version: { type: 'string' }, settings: { type: 'string' } }
  const { settings: file, version } = readArguments({ options }, usage).values
  if (!file) throw new UserError(`The installation's settings.js is missing. ${usage}`)
  if (version && !/^[\w-][\w.-]*$/.test(version)) throw new UserError('A version may contain letters, digits, "_", "-" and ".".')
  const settings = readText(file)
  await ensurePackages()
  const { createPackage, findTimeMistake, publishPackage } = await import('./steps/phone-package.mjs')
  await buildWhenChanged('package')
  const files = await createPackage({ settings, version })
  const mistake = await findTimeMistake(files)
  console.log(`The package is ${publishPackage(files)}`)
  if (mistake) console.warn(`\nWarning: ${mistake} The README says what to do (“Releases for phones”).`)
})

function readText(file) {
  try {
    return readFileSync(file, 'utf8')
  } catch {
    throw new UserError(`The file ${file} can't be read.`)
  }
}
