import { startMerchant } from './server'

const { PORT = '8080', WEB_ROOT, TOKEN_LIFE, DEV } = process.env
const port = Number(PORT)

try {
  const merchant = await startMerchant({
    port,
    webRoot: WEB_ROOT,
    tokenLife: Number(TOKEN_LIFE) || undefined,
    dev: !!DEV,
  })
  console.log(JSON.stringify({ ready: true, ...merchant }))
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  const { port: taken } = error as NodeJS.ErrnoException & { port: number }
  console.error(`Port ${taken} is taken; the server needs ${port} to ${port + 2}. Choose others with PORT=${port + 10}.`)
  process.exitCode = 3
}
