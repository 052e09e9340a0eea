import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { extname, join, normalize } from 'node:path'
import { strFromU8, strToU8, zipSync } from 'fflate'
import { tsImport } from 'tsx/esm/api'
import { build } from 'vite'
import { addFileList } from '../../shell/packages/sign.mjs'
import { buildWhenChanged } from './build.mjs'
import { getPackageKeys, publishNewVersion, readFolder } from './phone-package.mjs'
import { UserError } from './processes.mjs'

const webView = 'shell/phone-kit/browser/web-view'

const types = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.png': 'image/png',
  '.zip': 'application/zip',
}

/** Builds the script that connects web pages with the phone app. The script is a part of the phone app, not of the web app's package. */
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

/**
 * Returns a ZIP archive with the files of the phone app, including the version of the web app that is installed with the phone app.
 * `shipped` contains the files of this version by path.
 */
async function createAppArchive(shipped) {
  const { appendStrToHtml, removeCrossorigin, createShellScripts } = await tsImport('../../shell/packages/index-page.ts', import.meta.url)
  const page = removeCrossorigin(appendStrToHtml(strFromU8(shipped['index.html']), createShellScripts(null)))
  const files = {
    ...readFolder('shell/www'),
    'hybrid/html/bridge.js': await buildBridge(),
    'hybrid/html/web-view.js': new Uint8Array(readFileSync(join(webView, 'web-view.js'))),
    'hybrid/html/apis.html': new Uint8Array(readFileSync(join(webView, 'apis.html'))),
    ...Object.fromEntries(
      Object.entries(addFileList({ ...shipped, 'index.html': strToU8(page) })).map(([path, content]) => [
        `hybrid/html/dist/${path}`,
        content,
      ]),
    ),
  }
  files['hybrid/html/dist/api_test.html'] = files['hybrid/html/__test_h5__/api_test.html']
  return zipSync(files, { mtime: '2000-01-01', level: 1 })
}

/**
 * Starts a local web server for the files in a folder. `made` contains additional files by path, and can be changed later. `posts` contains
 * a function for each path that accepts POST requests; the function gets no arguments and returns the content of the response.
 */
function startFileServer(port, folder, { made = {}, posts = {}, headers }) {
  function findContent({ method, url }) {
    const [path] = url.split('?')
    if (method === 'POST') return posts[path]?.()
    // With a slash at the start, `normalize` removes "..", so that no file outside of the folder can be read.
    const file = join(folder, normalize(`/${path}`))
    return made[path] ?? (extname(path) && existsSync(file) ? readFileSync(file) : undefined)
  }

  const server = createServer((request, response) => {
    const content = findContent(request)
    response.writeHead(content ? 200 : 404, {
      'Content-Type': types[extname(request.url.split('?')[0])] ?? 'application/octet-stream',
      // Files in `/assets/` never change, because their names contain a hash of the content.
      'Cache-Control': request.url.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
      ...headers,
    })
    response.end(content)
  })
  return new Promise((resolve, reject) => {
    server.on('error', ({ code }) =>
      reject(new UserError(code === 'EADDRINUSE' ? `Port ${port} is taken. Name another in PHONE_PORT.` : `Port ${port}: ${code}`)),
    )
    server.listen(port, '127.0.0.1', () => resolve({ server, origin: `http://127.0.0.1:${server.address().port}` }))
  })
}

/**
 * Builds the shell and serves the simulated phone. Returns its URL, and a function that stops it. The phone's page and its
 * web view have different ports, so that their storage is separate.
 * @param {{
 *   merchant: import('./merchant.mjs').Merchant, shipped: Record<string, Uint8Array>, packages?: string, port?: number,
 *   config?: Partial<import('../../shell/app').ContainerConfig>,
 * }} options the installed package, and the folder of packages that the merchant server offers as updates
 */
export async function startPhone({ merchant: { url, people }, shipped, packages, port = 0, config }) {
  await buildWhenChanged('phone')
  const www = await createAppArchive(shipped)
  const settings = {
    upgradeServerUrl: `${url}/upgrade`,
    defaultShareUrl: `${url}/site/index.html`,
    packageKey: getPackageKeys().publicKey,
    ...config,
  }

  const made = {}
  const phone = await startFileServer(port, 'dist/phone', { made, posts: { '/newer-package': () => publishNewVersion(shipped, packages) } })
  const view = await startFileServer(port && port + 1, webView, {
    headers: { 'Content-Security-Policy': `frame-ancestors ${phone.origin}` },
  })
  const build = createHash('sha256').update(www).digest('hex').slice(0, 16)
  made['/www.zip'] = www
  made['/settings.js'] =
    `window.QUORVIA_SHELL = ${JSON.stringify(settings)}\n`
    + `window.QUORVIA_PHONE = ${JSON.stringify({ webViewOrigin: view.origin, pushService: `${url.replace('http', 'ws')}/_/pushes`, build, people })}\n`
  return {
    url: `${phone.origin}/phone.html`,
    stop: () =>
      [phone, view].forEach(({ server }) => {
        server.close()
        server.closeAllConnections()
      }),
  }
}
