import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { extname, join, normalize } from 'node:path'
import { strFromU8, strToU8, zipSync } from 'fflate'
import { tsImport } from 'tsx/esm/api'
import { build } from 'vite'
import { packageKeys, readFolder } from './phone-package.mjs'
import { run, tool, Trouble } from './processes.mjs'

const pages = 'dist/phone'
const webView = 'shell/phone-kit/browser/web-view'

const types = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.png': 'image/png',
  '.zip': 'application/zip',
}

/** The script that gives pages the phone's services. It lies beside the packages, since it belongs to the phone app. */
async function buildBridge() {
  const [{ output }] = await build({
    configFile: false,
    logLevel: 'warn',
    build: {
      write: false,
      target: ['chrome100', 'safari15.4'],
      lib: { entry: 'web/core/bridge/bridge.ts', formats: ['iife'], name: 'bridge', fileName: 'bridge' },
    },
  })
  return strToU8(output[0].code)
}

/** The files that the phone app brings along, the web-app package it is shipped with among them. */
async function appFiles(shipped) {
  const { appendStrToHtml, removeCrossorigin, shellElements } = await tsImport('../../shell/packages/index-page.ts', import.meta.url)
  const page = removeCrossorigin(appendStrToHtml(strFromU8(shipped['index.html']), shellElements(null)))
  const files = {
    ...readFolder('shell/www'),
    'hybrid/html/bridge.js': await buildBridge(),
    'hybrid/html/web-view.js': new Uint8Array(readFileSync(join(webView, 'web-view.js'))),
    ...Object.fromEntries(Object.entries({ ...shipped, 'index.html': strToU8(page) })
      .map(([path, content]) => [`hybrid/html/dist/${path}`, content])),
  }
  return zipSync(files, { mtime: '2000-01-01', level: 1 })
}

/** A web server for this machine alone, over a folder and a few files made on the spot. */
function serve(port, folder, made, headers) {
  const server = createServer((request, response) => {
    const path = normalize(decodeURIComponent(new URL(request.url, 'http://phone').pathname))
    const file = join(folder, path)
    const content = made[path] ?? (extname(path) && existsSync(file) ? readFileSync(file) : undefined)
    response.writeHead(content ? 200 : 404, {
      'Content-Type': types[extname(path)] ?? 'application/octet-stream',
      'Cache-Control': 'no-cache',
      ...headers,
    })
    response.end(content)
  })
  return new Promise((resolve, reject) => {
    server.on('error', ({ code }) =>
      reject(new Trouble(code === 'EADDRINUSE' ? `Port ${port} is taken. Name another in PHONE_PORT.` : `Port ${port}: ${code}`)))
    server.listen(port, '127.0.0.1', () => resolve({ server, origin: `http://127.0.0.1:${server.address().port}` }))
  })
}

/**
 * Serves a phone with the app on it, once the shell is built. The phone's page and its web view have a port each, so that
 * neither reaches what the other stores.
 */
export async function startPhone({ shipped, upgradeServerUrl, port = 0, config = {} }) {
  const built = await run(tool('vite/bin/vite.js', 'build', '--config', 'tools/phone.vite.ts'))
  if (!built.ok) throw new Trouble(`The phone app could not be built.\n${built.output.trim()}`)
  const www = await appFiles(shipped)
  const settings = { upgradeServerUrl, packageKey: packageKeys().publicKey, defaultShareUrl: 'https://quorvia.example/', ...config }

  const files = {}
  const phone = await serve(port, pages, files)
  const view = await serve(port && port + 1, webView, {}, { 'Content-Security-Policy': `frame-ancestors ${phone.origin}` })
  const build = createHash('sha256').update(www).digest('hex').slice(0, 16)
  files['/www.zip'] = www
  files['/settings.js'] =
    `window.QUORVIA_SHELL = ${JSON.stringify(settings)}\n` +
    `window.QUORVIA_PHONE = ${JSON.stringify({ webViewOrigin: view.origin, build })}\n`
  return {
    url: `${phone.origin}/phone.html`,
    stop: () => [phone, view].forEach(({ server }) => { server.close(); server.closeAllConnections() }),
  }
}
