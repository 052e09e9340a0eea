/**
 * Starts the app with a merchant server and demo data. PORT changes the port (8080).
 *
 *   npm start
 *   npm run dev        the same with hot reload for web/
 */
import { readArguments } from './steps/arguments.mjs'
import { buildWhenChanged } from './steps/build.mjs'
import { startDevServer } from './steps/dev-server.mjs'
import { startMerchant } from './steps/merchant.mjs'
import { ensurePackages } from './steps/packages.mjs'
import { runCommand, UserError } from './steps/processes.mjs'

const port = Number(process.env.PORT || 8080)

await runCommand(async () => {
  const { dev } = readArguments({ options: { dev: { type: 'boolean' } } }, 'The only one is --dev, for hot reload.').values
  if (!Number.isInteger(port) || port < 0 || port + 2 > 65535)
    throw new UserError(`PORT must be a port number such as 8080, not ${process.env.PORT}.`)
  await ensurePackages()
  if (dev) {
    const merchant = await startMerchant({ PORT: '0', DEV: 'yes', DEV_URL: `http://127.0.0.1:${port}` })
    const url = await startDevServer(port, merchant.url)
    const places = [
      ['The app', url],
      ['beside chats in WeCom', merchant.wecomClientUrl],
      ['codes to scan', `${url}/_/codes`],
      ["a customer's own form", `${url}/_/profile`],
    ]
    printStart(
      places,
      merchant.people.map(({ title, name, mobile }) => [title, name, `${url}/_/as/${mobile}`]),
    )
  } else {
    await buildWhenChanged()
    const { url, wecomClientUrl, frameUrl, people } = await startMerchant(
      { PORT: `${port}`, WEB_ROOT: 'dist/web' },
      `PORT=${port + 10} chooses others.`,
    )
    const places = [
      ['The app', url],
      ['beside chats in WeCom', wecomClientUrl],
      ['inside another page', frameUrl],
      ['codes to scan', `${url}/_/codes`],
      ["a customer's own form", `${url}/_/profile`],
    ]
    printStart(
      places,
      people.map(({ title, name, mobile, password, note }) => [title, name, mobile, password, note]),
    )
  }
})

function printStart(places, people) {
  console.log(`\nQuorvia is running.\n\n${formatTable(places)}\n\nSign in as one of these:\n\n${formatTable(people)}\n\nCtrl+C ends it.`)
}

/** Formats rows as a table with aligned columns. A Chinese character is as wide as two letters. */
function formatTable(rows) {
  const width = text => text.replace(/[\u2e80-\uffef]/g, '--').length
  const widths = rows[0].map((_, column) => Math.max(...rows.map(row => width(row[column]))))
  return rows
    .map(
      row =>
        '  '
        + row
          .map((text, column) => text + ' '.repeat(widths[column] - width(text)))
          .join('   ')
          .trimEnd(),
    )
    .join('\n')
}
