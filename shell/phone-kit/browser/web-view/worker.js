/**
 * Serves the phone's installed files to the pages in web views. Modules and script requests fail, as they do for file
 * pages on a real phone.
 */
const phone = new URL(location.href).searchParams.get('phone')
const ownFiles = ['/files.html', '/worker.js']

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
  if (ownFiles.includes(pathname)) frames = undefined
  if (origin !== location.origin || ownFiles.includes(pathname)) return
  event.respondWith(respond(event.request, decodeURIComponent(pathname)))
})

const notFound = () => new Response('', { status: 404 })

/** Returns an installed file, or an empty response with status 404 if it is missing or must not be loaded in this way. */
async function respond({ mode, destination }, path) {
  if (mode !== 'navigate' && mode !== 'no-cors' && destination !== 'font') return notFound()
  const content = await readFile(path)
  if (!content) return notFound()
  const type = types[path.split('.').pop()] || 'application/octet-stream'
  return new Response(content, { headers: { 'Content-Type': type, 'Content-Security-Policy': `frame-ancestors ${phone}` } })
}

const filePorts = new Map()

/** Returns the port for reading files through a frame of a phone's page. */
function getFilePort(frame) {
  if (!filePorts.has(frame.id)) {
    const { port1, port2 } = new MessageChannel()
    frame.postMessage('line', [port2])
    filePorts.set(frame.id, port1)
  }
  return filePorts.get(frame.id)
}

let frames

/** Cached briefly, because a page requests many files at once. */
function findFrames() {
  frames ??= self.clients.matchAll({ type: 'window', includeUncontrolled: true }).then(all => {
    setTimeout(() => (frames = undefined), 200)
    return all.filter(frame => new URL(frame.url).pathname === '/files.html')
  })
  return frames
}

/** Asks all open phone pages, because one that is closing may not respond. */
async function readFile(path) {
  const answers = (await findFrames()).map(
    frame =>
      new Promise(resolve => {
        const { port1, port2 } = new MessageChannel()
        port1.onmessage = ({ data }) => resolve(data)
        getFilePort(frame).postMessage(path, [port2])
      }),
  )
  return answers.length ? Promise.race(answers) : undefined
}
