import multipart from '@fastify/multipart'
import websocket from '@fastify/websocket'
import { createApi, type Routes } from './api'
import { drawAppPicture, isAppPicture } from './app-pictures'
import type { Area } from './area'
import * as areas from './areas'
import type { Backend } from './backend'
import { addControls } from './controls/controls'
import { applyFaults } from './controls/faults'
import { createWebServer } from './http'
import { addMallPage } from './invitations/mall-page'
import { addLegalPages } from './legal/legal'
import { addReports } from './reports'
import { addReleasePages } from './routes/version-notes'
import { addCodesPage } from './scan/codes-page'
import { serialize } from './serialize'
import { sendSettings, type Origins } from './settings'
import { addSockets } from './sockets'
import { addUpgrades } from './upgrade/upgrade'
import { addPictureEndpoint, largestPicture } from './uploads'
import { openWebFiles, type WebFiles } from './web-files'
import { addEmojiPictures } from './wechat/emoji'

export const allRoutes: Routes[] = Object.values<Area>(areas).flatMap(area => area.routes)

interface MainServerOptions {
  origins: Origins
  web?: WebFiles
  packages?: string
  dev?: boolean
}

/** Creates the server for the first of the three ports, with the API, the web app and the controls for tests. Doesn't start the server. */
export async function createMainServer(backend: Backend, { origins, web, packages = 'dist/packages', dev }: MainServerOptions) {
  const app = createWebServer()
  app.setReplySerializer(reply => serialize(reply))
  // Without these limits, anyone could fill the memory: sockets only receive the word "ping", and uploads contain a few short fields.
  await app.register(websocket, { options: { maxPayload: 1000 } })
  await app.register(multipart, { limits: { fileSize: largestPicture, files: 9, fields: 9, fieldSize: 1000 } })

  applyFaults(app, backend.faults)
  const api = createApi(app, backend)
  for (const routes of allRoutes) routes(api, backend)
  addSockets(app, backend)
  addPictureEndpoint(app, backend.uploads)
  addEmojiPictures(app)
  addReleasePages(app)
  addLegalPages(app)
  addReports(app)
  addMallPage(app)
  addControls(app, backend, dev)
  addCodesPage(app, backend)
  addUpgrades(app, packages)

  // Uses the host of the request as the server's address, because the browser may have opened the page as localhost or as 127.0.0.1,
  // and all requests must have the same origin.
  app.get('/settings.js', ({ headers }, reply) => sendSettings(reply, { ...origins, main: `http://${headers.host}` }))
  const site = openWebFiles('merchant/site')
  app.get<{ Params: { '*': string } }>('/site/*', (request, reply) => site.send(request.params['*'], request, reply))
  app.get<{ Params: { '*': string } }>('/*', (request, reply) => {
    const path = request.params['*'] || 'index.html'
    if (isAppPicture(path)) {
      return site.has(path) ? site.send(path, request, reply) : reply.type('image/svg+xml').send(drawAppPicture(path))
    }
    return web ? web.send(path, request, reply) : reply.callNotFound()
  })
  return app
}
