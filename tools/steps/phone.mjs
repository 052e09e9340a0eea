import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { extname, join, normalize } from 'node:path'
import { strFromU8, strToU8, zipSync } from 'fflate'
import { tsImport } from 'tsx/esm/api'
import { build } from 'vite'
import { buildWhenChanged } from './build.mjs'
import { packageKeys, publishAgain, readFolder } from './phone-package.mjs'
import { Trouble } from './processes.mjs'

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
    'hybrid/html/apis.html': new Uint8Array(readFileSync(join(webView, 'apis.html'))),
    ...Object.fromEntries(Object.entries({ ...shipped, 'index.html': strToU8(page) })
      .map(([path, content]) => [`hybrid/html/dist/${path}`, content])),
  }
  files['hybrid/html/dist/api_test.html'] = files['hybrid/html/__test_h5__/api_test.html']
  return zipSync(files, { mtime: '2000-01-01', level: 1 })
}

/**
 * A web server for this machine alone, over a folder and a few files made on the spot. `posts` are functions by path;
 * what one returns is the answer.
 */
function serve(port, folder, { made = {}, posts = {}, headers }) {
  function contentOf({ method, url }) {
    const path = normalize(url.split('?')[0])
    if (method === 'POST') return posts[path]?.()
    const file = join(folder, path)
    return made[path] ?? (extname(path) && existsSync(file) ? readFileSync(file) : undefined)
  }

  const server = createServer((request, response) => {
    const content = contentOf(request)
    response.writeHead(content ? 200 : 404, {
      'Content-Type': types[extname(request.url.split('?')[0])] ?? 'application/octet-stream',
      // the build puts a hash of the content into the names of assets
      'Cache-Control': request.url.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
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
 * @param {{
 *   merchant: import('./merchant.mjs').Merchant, shipped: Record<string, Uint8Array>, packages?: string, port?: number,
 *   config?: Partial<import('../../shell/app').ContainerConfig>,
 * }} options the package it is shipped with, and the folder from which the merchant offers newer ones
 */
export async function startPhone({ merchant: { url, people }, shipped, packages, port = 0, config }) {
  await buildWhenChanged('phone')
  const www = await appFiles(shipped)
  const settings = {
    upgradeServerUrl: `${url}/upgrade`,
    defaultShareUrl: `${url}/site/index.html`,
    packageKey: packageKeys().publicKey,
    ...config,
  }

  const made = {}
  const phone = await serve(port, 'dist/phone', { made, posts: { '/newer-package': () => publishAgain(shipped, packages) } })
  const view = await serve(port && port + 1, webView, { headers: { 'Content-Security-Policy': `frame-ancestors ${phone.origin}` } })
  const build = createHash('sha256').update(www).digest('hex').slice(0, 16)
  made['/www.zip'] = www
  made['/settings.js'] =
    `window.QUORVIA_SHELL = ${JSON.stringify(settings)}\n` +
    `window.QUORVIA_PHONE = ${JSON.stringify({ webViewOrigin: view.origin, pushService: `${url.replace('http', 'ws')}/_/pushes`, build, people })}\n`
  return {
    url: `${phone.origin}/phone.html`,
    stop: () => [phone, view].forEach(({ server }) => { server.close(); server.closeAllConnections() }),
  }
}
