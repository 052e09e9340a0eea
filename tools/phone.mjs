/**
 * Opens a phone in the browser, with the phone app on it and a merchant server to sign in to.
 *
 *   npm run phone            PHONE_PORT names the first of its five ports, 8180 by itself
 *
 * `npm run package -- --version NAME` offers it a newer web app meanwhile.
 */
import { buildWhenChanged } from './steps/build.mjs'
import { startMerchant } from './steps/merchant.mjs'
import { installPackages } from './steps/packages.mjs'
import { command } from './steps/processes.mjs'

await command(async () => {
  await installPackages()
  const { packageFor, publish } = await import('./steps/phone-package.mjs')
  const { startPhone } = await import('./steps/phone.mjs')
  const port = Number(process.env.PHONE_PORT || 8180)

  await buildWhenChanged('package')
  const merchant = await startMerchant({ PORT: `${port + 2}` })
  const shipped = await packageFor(merchant)
  publish(shipped)
  const phone = await startPhone({ merchant, shipped, port })

  console.log(`\nThe phone is at ${phone.url}\n`)
  for (const { title, name, mobile, password } of merchant.people) console.log(`  ${mobile}  ${password}  ${name}, ${title}`)
  console.log('\nCtrl+C ends it.')
})
