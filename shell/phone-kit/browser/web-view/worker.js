/**
 * Serves the phone's installed files to the web view's pages. As with pages that are opened from files, modules and
 * requests from scripts get nothing: what works here works on a phone.
 */
const phone = new URL(location.href).searchParams.get('phone')
const own = ['/files.html', '/worker.js']

const types = {
  html: 'text/html; charset=utf-8',
  js: 'text/javascript; charset=utf-8',
  css: 'text/css; charset=utf-8',
  json: 'application/json',
  svg: 'image/svg+xml',
  png: 'image/png',
  jpg: 'image/jpeg',
  webp: 'image/webp',
  woff2: 'font/woff2',
  txt: 'text/plain; charset=utf-8',
}

self.addEventListener('install', () => self.skipWaiting())
self.addEventListener('activate', event => event.waitUntil(self.clients.claim()))

self.addEventListener('fetch', event => {
  const { origin, pathname } = new URL(event.request.url)
  if (own.includes(pathname)) frames = undefined
  if (origin !== location.origin || own.includes(pathname)) return
  event.respondWith(answer(event.request, decodeURIComponent(pathname)))
})

const missing = () => new Response('', { status: 404 })

async function answer({ mode, destination }, path) {
  if (mode !== 'navigate' && mode !== 'no-cors' && destination !== 'font') return missing()
  const content = await read(path)
  if (!content) return missing()
  const type = types[path.split('.').pop()] || 'application/octet-stream'
  return new Response(content, { headers: { 'Content-Type': type, 'Content-Security-Policy': `frame-ancestors ${phone}` } })
}

const lines = new Map()

/** The line to the files of a phone page, by the frame that it has here. */
function lineTo(frame) {
  if (!lines.has(frame.id)) {
    const { port1, port2 } = new MessageChannel()
    frame.postMessage('line', [port2])
    lines.set(frame.id, port1)
  }
  return lines.get(frame.id)
}

let frames

/** The frames of the phone pages that are open. A page asks for many files at once, and they stay the same meanwhile. */
function findFrames() {
  frames ??= self.clients.matchAll({ type: 'window', includeUncontrolled: true }).then(all => {
    setTimeout(() => (frames = undefined), 200)
    return all.filter(frame => new URL(frame.url).pathname === '/files.html')
  })
  return frames
}

/** Asks every phone page that is open: one may be closing and never answer. */
async function read(path) {
  const answers = (await findFrames()).map(frame => new Promise(resolve => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = ({ data }) => resolve(data)
    lineTo(frame).postMessage(path, [port2])
  }))
  return answers.length ? Promise.race(answers) : undefined
}
