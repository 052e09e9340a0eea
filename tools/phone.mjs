/**
 * Starts a merchant server and a simulated phone that runs the phone app in the browser.
 *
 *   npm run phone            uses five ports, starting at PHONE_PORT (8180)
 */
import { readArguments } from './steps/arguments.mjs'
import { buildWhenChanged } from './steps/build.mjs'
import { startMerchant } from './steps/merchant.mjs'
import { ensurePackages } from './steps/packages.mjs'
import { runCommand, UserError } from './steps/processes.mjs'

await runCommand(async () => {
  readArguments({}, 'This command has none.')
  await ensurePackages()
  const { createMerchantPackage, publishPackage } = await import('./steps/phone-package.mjs')
  const { startPhone } = await import('./steps/phone.mjs')
  const port = Number(process.env.PHONE_PORT || 8180)
  if (!(port > 0 && port + 4 < 65536)) throw new UserError(`PHONE_PORT must be a port number such as 8180, not ${process.env.PHONE_PORT}.`)

  await buildWhenChanged('package')
  const merchant = await startMerchant({ PORT: `${port + 2}` }, `PHONE_PORT=${port + 10} chooses others.`)
  const shipped = await createMerchantPackage(merchant)
  publishPackage(shipped)
  const phone = await startPhone({ merchant, shipped, port })

  console.log(`\nThe phone is at ${phone.url}\n`)
  for (const { title, name, mobile, password } of merchant.people) console.log(`  ${mobile}  ${password}  ${name}, ${title}`)
  console.log('\nCtrl+C ends it.')
})
