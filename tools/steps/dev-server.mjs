import { statSync } from 'node:fs'
import { Trouble } from './processes.mjs'

/** Serves the sources of the web app, and at the same address everything that the merchant server answers. */
export async function startDevServer(port, merchantUrl) {
  const { createServer } = await import('vite')
  const proxy = { '/': { target: merchantUrl, ws: true, bypass: ({ url }) => (isOfApp(url) ? url : undefined) } }
  const server = await createServer({ server: { host: '127.0.0.1', port, strictPort: true, proxy }, logLevel: 'warn' })
  try {
    await server.listen()
  } catch {
    throw new Trouble(`Port ${port} is taken. PORT=${port + 10} npm run dev chooses another.`)
  }
  return `http://127.0.0.1:${port}`
}

/** Addresses of Vite's own begin with a sign; all others are files, or the merchant's. */
function isOfApp(url) {
  const [path] = url.split('?')
  return path === '/' || /^\/(@|__|node_modules\/)/.test(path) || !!statSync(`web${path}`, { throwIfNoEntry: false })?.isFile()
}
