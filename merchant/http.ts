import fastify, { type FastifyInstance, type FastifyRequest } from 'fastify'
import { Refusal } from './replies'

/** Request headers that pages of other origins on this machine may send. */
const headersAllowed = 'authorization, content-type, zoneid, lang, merchantid, shopid, userid, currversion, channeltype'

const isLoopback = (host = '') => /^(localhost|127(\.\d+){3}|\[::1\])(:\d+)?$/.test(host)

/**
 * Returns the address at which the request is handled: without the name of the environment, such as "/staging", but with the query. Also
 * changes the `method` of a POST request with `is_patch=1` to PATCH.
 */
function toRoute(request: { url?: string; method?: string }) {
  const [path = '', query = ''] = (request.url ?? '/').split('?')
  if (request.method === 'POST' && new URLSearchParams(query).get('is_patch') === '1') request.method = 'PATCH'
  return `${path.replace(/^\/(staging|prestg2?|test)\/api\//, '/api/')}${query && `?${query}`}`
}

export const clientOf = ({ ip, headers }: Pick<FastifyRequest, 'ip' | 'headers'>) => `${ip} ${headers['user-agent']}`

/**
 * Creates a web server without endpoints. It only accepts requests from this machine, and answers errors and unknown addresses in the
 * format that the app expects.
 */
export function createWebServer(): FastifyInstance {
  const app = fastify({
    forceCloseConnections: true,
    rewriteUrl: toRoute,
    routerOptions: { ignoreTrailingSlash: true, ignoreDuplicateSlashes: true },
  })

  app.addHook('onRequest', async (request, reply) => {
    const { host, origin } = request.headers
    const from = origin?.replace(/^https?:\/\//, '')
    // Refuses other host names (DNS rebinding) and pages of other sites, which could act with the permissions of this machine's
    // user.
    if (!isLoopback(host) || (from !== undefined && !isLoopback(from))) {
      return reply.code(403).send(new Refusal('AUTHORITY_FAIL', 'This server answers this machine only.').toReply())
    }
    if (!origin) return
    reply.headers({ 'access-control-allow-origin': origin, 'access-control-expose-headers': 'date', vary: 'origin' })
    if (request.method !== 'OPTIONS') return
    return reply
      .code(204)
      .headers({
        'access-control-allow-headers': headersAllowed,
        'access-control-allow-methods': 'GET, POST, PUT, DELETE',
        'access-control-max-age': 600,
      })
      .send()
  })

  app.setErrorHandler((error: Error & { statusCode?: number }, _request, reply) => {
    if (error instanceof Refusal) return reply.code(error.status).send(error.toReply())
    const status = error.statusCode ?? 500
    if (status >= 500) console.error(error)
    const refusal = status < 500 ? new Refusal('INVALID_PARAMS', error.message) : new Refusal('ERROR', '操作请求失败')
    return reply.code(status).send(refusal.toReply())
  })

  app.setNotFoundHandler((request, reply) => {
    const endpoint = `${request.method} ${request.url.split('?')[0]}`
    return reply.code(404).send(new Refusal('NOT_FOUND', `There is no ${endpoint} here.`).toReply())
  })
  return app
}
