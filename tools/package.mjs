/**
 * Makes the package that phones install and lays it where the upgrade server of `merchant/` offers it.
 *
 *   npm run package -- [--version NAME] [--settings FILE]
 *
 * FILE is the installation's `settings.js`. PACKAGE_KEY holds the key to sign with; without it this machine gets one of
 * its own, kept in `.cache/`.
 */
import { readFileSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { buildWhenChanged } from './steps/build.mjs'
import { installPackages } from './steps/packages.mjs'
import { command, Trouble } from './steps/processes.mjs'

await command(async () => {
  const { values } = parseArgs({ options: { version: { type: 'string' }, settings: { type: 'string' } } })
  if (values.version && !/^[\w-][\w.-]*$/.test(values.version)) {
    throw new Trouble('A version is made of letters, digits, "_", "-" and ".".')
  }
  await installPackages()
  const { makePackage, publish } = await import('./steps/phone-package.mjs')
  await buildWhenChanged('package')
  const settings = values.settings && readFileSync(values.settings, 'utf8')
  console.log(`The package is ${publish(await makePackage({ settings, version: values.version }))}`)
})
