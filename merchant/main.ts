/*
 * Starts the server from environment variables and prints one JSON line once it is ready. If a
 * port is already in use, it names that port and ends with exit code 3; other start-up errors are
 * thrown on.
 */
import { startMerchant } from './server'
import { openWebFiles } from './web-files'

const { PORT = '8080', WEB_ROOT, PACKAGES, TOKEN_LIFE, DEV, DEV_URL, HUGE } = process.env
const port = Number(PORT)

try {
  const merchant = await startMerchant({
    port,
    web: WEB_ROOT ? openWebFiles(WEB_ROOT) : undefined,
    packages: PACKAGES,
    tokenLife: Number(TOKEN_LIFE) || undefined,
    dev: !!DEV,
    devUrl: DEV_URL,
    size: HUGE ? 'huge' : undefined,
  })
  // An error in a timer or socket must not stop the server.
  process.on('uncaughtException', error => console.error(error))
  console.log(JSON.stringify({ ready: true, ...merchant }))
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  // With the default of 8080, the message asks for 8080 to 8082.
  const { port: taken } = error as { port?: number }
  console.error(`Port ${taken} is taken; ${port} to ${port + 2} are needed.`)
  process.exitCode = 3
}
