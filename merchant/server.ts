import type { AddressInfo } from 'node:net'
import multipart from '@fastify/multipart'
import websocket from '@fastify/websocket'
import type { FastifyInstance } from 'fastify'
import { createApi } from './api'
import { createBackend, type Backend } from './backend'
import { createControls } from './controls'
import { createWebServer } from './http'
import { addSockets } from './live'
import { ok, Refusal } from './replies'
import { accountRoutes } from './routes/account'
import { customerRoutes } from './routes/customer'
import { fileRoutes } from './routes/file'
import { mallRoutes } from './routes/mall'
import { merchantRoutes } from './routes/merchant'
import { metadataRoutes } from './routes/metadata'
import { userRoutes } from './routes/user'
import { wecomRoutes } from './routes/wecom'
import { demoPeople, type DemoPerson } from './salon/people'
import { settingsScript, type Origins } from './settings'
import { signedInPage } from './signed-in-page'
import { createParentPage } from './stand-ins/parent-page'
import { createWecomStandIn } from './stand-ins/wecom'
import { addUpgrades } from './upgrade/upgrade'
import { largestPicture } from './uploads'
import { openWebFiles, type WebFiles } from './web-files'

/** Every area of the API; a new one is added here. */
const areas = [
  accountRoutes, userRoutes, merchantRoutes, metadataRoutes, customerRoutes, mallRoutes, fileRoutes, wecomRoutes,
]

const reportsKept = 200

export interface MerchantOptions {
  /** The two ports after it are taken too; 0 takes any three that are free. */
  port: number
  /** The folder of the built web app. */
  webRoot?: string
  /** How many seconds an access token lives. */
  tokenLife?: number
  /** Offers links that open the app signed in. */
  dev?: boolean
}

export interface Merchant {
  url: string
  /** The app as WeCom shows it, and inside another system's page. */
  wecomUrl: string
  frameUrl: string
  people: (DemoPerson & { link?: string })[]
  close: () => Promise<void>
}

/** Starts the merchant's server with its demo salon, for this machine alone. */
export async function startMerchant({ port, webRoot, tokenLife = 7200, dev }: MerchantOptions): Promise<Merchant> {
  const backend = await createBackend(tokenLife)
  const web = webRoot ? openWebFiles(webRoot) : undefined
  const origins: Origins = { main: '', wecom: '', frame: '' }
  const servers = {
    main: await createMainServer(backend, { origins, web, dev }),
    wecom: createWecomStandIn(backend, origins, web),
    frame: createParentPage(backend, origins, web),
  }
  const close = async () => void await Promise.all(Object.values(servers).map(server => server.close()))

  try {
    for (const [index, name] of (['main', 'wecom', 'frame'] as const).entries()) {
      await servers[name].listen({ host: '127.0.0.1', port: port && port + index })
      origins[name] = `http://127.0.0.1:${(servers[name].server.address() as AddressInfo).port}`
    }
  } catch (error) {
    await close()
    throw error
  }
  return {
    url: origins.main,
    wecomUrl: `${origins.wecom}/start`,
    frameUrl: origins.frame,
    people: demoPeople.map(({ places: _places, ...person }) =>
      ({ ...person, ...(dev && { link: `${origins.main}/_/as/${person.mobile}` }) })),
    close,
  }
}

interface Surroundings {
  origins: Origins
  web?: WebFiles
  dev?: boolean
}

/** The API, the app, its pictures and settings, the sink for its reports, and the controls for tests. */
export async function createMainServer(backend: Backend, { origins, web, dev }: Surroundings): Promise<FastifyInstance> {
  const app = createWebServer()
  await app.register(websocket)
  await app.register(multipart, { limits: { fileSize: largestPicture, files: 9 } })

  app.addHook('onRequest', async (request, reply) => {
    if (!request.url.startsWith('/api/')) return
    const fate = await backend.faults.meet(request.url)
    if (fate === 'break off') {
      reply.hijack()
      request.raw.destroy()
    } else if (fate) {
      throw new Refusal('SERVICE_UNAVAILABLE', '操作请求失败', { status: fate })
    }
  })

  const api = createApi(app, backend)
  for (const routes of areas) routes(api, backend)
  addSockets(app, backend)
  addUpgrades(app, 'dist/packages')

  app.get<{ Params: { '*': string } }>('/upload/*', ({ params }, reply) => {
    const picture = backend.uploads.find(`upload/${params['*']}`)
    if (!picture) return reply.callNotFound()
    const headers = { 'cache-control': 'public, max-age=31536000, immutable', 'x-content-type-options': 'nosniff' }
    return reply.type(picture.type).headers(headers).send(picture.bytes)
  })

  app.post('/monitor', ({ body }, reply) => {
    backend.reports.push(body)
    if (backend.reports.length > reportsKept) backend.reports.shift()
    return reply.code(204).send()
  })
  app.get('/_/reports', () => ok(backend.reports))

  const controls = createControls(backend)
  for (const [name, control] of Object.entries(controls) as [string, (argument: unknown) => unknown][]) {
    app.post(`/_/${name}`, ({ body }) => ok(control(body) ?? null))
  }
  if (dev) {
    app.get<{ Params: { mobile: string } }>('/_/as/:mobile', ({ params }, reply) =>
      reply.type('text/html').send(signedInPage(backend.accounts.find(params.mobile), backend.sessions)))
  }

  app.get('/settings.js', ({ headers }, reply) => {
    // The page may have been opened under this machine's other name; its own requests then stay on one origin.
    const script = settingsScript({ ...origins, main: `http://${headers.host}` })
    return reply.type('text/javascript').header('cache-control', 'no-cache').send(script)
  })
  app.get<{ Params: { '*': string } }>('/*', (request, reply) =>
    web ? web.send(request.params['*'] || 'index.html', request, reply) : reply.callNotFound())
  return app
}
