/**
 * Makes the package that phones install and lays it where the upgrade server of `merchant/` offers it.
 *
 *   npm run package -- --settings FILE [--version NAME]
 *
 * FILE is the installation's `settings.js`. PACKAGE_KEY holds the key to sign with; without it this machine gets one of
 * its own, kept in `.cache/`.
 */
import { readFileSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { buildWhenChanged } from './steps/build.mjs'
import { installPackages } from './steps/packages.mjs'
import { command, Trouble } from './steps/processes.mjs'

const usage = 'Type: npm run package -- --settings FILE [--version NAME]'

await command(async () => {
  const { settings: file, version } = readWords()
  if (!file) throw new Trouble(`A package knows its server from the installation's settings.js. ${usage}`)
  if (version && !/^[\w-][\w.-]*$/.test(version)) throw new Trouble('A version is made of letters, digits, "_", "-" and ".".')
  const settings = readText(file)
  await installPackages()
  const { makePackage, publish } = await import('./steps/phone-package.mjs')
  await buildWhenChanged('package')
  console.log(`The package is ${publish(await makePackage({ settings, version }))}`)
})

function readWords() {
  try {
    return parseArgs({ options: { version: { type: 'string' }, settings: { type: 'string' } } }).values
  } catch ({ message }) {
    throw new Trouble(`${message}\n${usage}`)
  }
}

function readText(file) {
  try {
    return readFileSync(file, 'utf8')
  } catch {
    throw new Trouble(`There is no file ${file} that can be read.`)
  }
}
