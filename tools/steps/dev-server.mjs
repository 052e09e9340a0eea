import { statSync } from 'node:fs'
import { UserError } from './processes.mjs'

/**
 * Starts a development server for the web app, and returns its URL. Requests that aren't for files of the web app are forwarded to the
 * merchant server.
 */
export async function startDevServer(port, merchantUrl) {
  const { createServer } = await import('vite')
  const proxy = { '/': { target: merchantUrl, ws: true, bypass: ({ url }) => (isWebAppUrl(url) ? url : undefined) } }
  const server = await createServer({ server: { host: '127.0.0.1', port, strictPort: true, proxy }, logLevel: 'warn' })
  try {
    await server.listen()
  } catch {
    throw new UserError(`Port ${port} is taken. PORT=${port + 10} npm run dev chooses another.`)
  }
  return `http://127.0.0.1:${port}`
}

/**
 * Whether a URL belongs to the web app: the start page "/", a file in `web/`, or a URL of Vite, which starts with "/@", "/__" or
 * "/node_modules/".
 */
function isWebAppUrl(url) {
  const [path] = url.split('?')
  return path === '/' || /^\/(@|__|node_modules\/)/.test(path) || !!statSync(`web${path}`, { throwIfNoEntry: false })?.isFile()
}
