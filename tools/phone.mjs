/**
 * Opens a phone in the browser, with the phone app on it and a merchant server to sign in to.
 *
 *   npm run phone            PHONE_PORT names the first of its five ports, 8180 by itself
 */
import { buildWhenChanged } from './steps/build.mjs'
import { startMerchant } from './steps/merchant.mjs'
import { installPackages } from './steps/packages.mjs'
import { command, Trouble } from './steps/processes.mjs'

await command(async () => {
  await installPackages()
  const { packageFor, publish } = await import('./steps/phone-package.mjs')
  const { startPhone } = await import('./steps/phone.mjs')
  const port = Number(process.env.PHONE_PORT || 8180)
  if (!(port > 0 && port + 4 < 65536)) throw new Trouble(`PHONE_PORT is to be a number such as 8180, not ${process.env.PHONE_PORT}.`)

  await buildWhenChanged('package')
  const merchant = await startMerchant({ PORT: `${port + 2}` }, `PHONE_PORT=${port + 10} chooses others.`)
  const shipped = await packageFor(merchant)
  publish(shipped)
  const phone = await startPhone({ merchant, shipped, port })

  console.log(`\nThe phone is at ${phone.url}\n`)
  for (const { title, name, mobile, password } of merchant.people) console.log(`  ${mobile}  ${password}  ${name}, ${title}`)
  console.log('\nCtrl+C ends it.')
})
