import type { FastifyInstance } from 'fastify'
import type { Backend } from './backend'

type Query = Record<string, string | undefined>

/** The sockets: live events for signed-in staff, and the push service that phones hang on. */
export function addSockets(app: FastifyInstance, { salons, sockets }: Backend) {
  app.get('/api/socket', { websocket: true }, (socket, request) => {
    const { merchantId, shopId, userId, clientId = '' } = request.query as Query
    const staff = salons.get(Number(merchantId))?.staff.get(Number(userId))
    if (!staff) return socket.close(1008, 'unknown user')
    socket.on('error', () => socket.terminate())
    sockets.listen(socket, {
      merchantId: Number(merchantId),
      shopId: Number(shopId) || undefined,
      userId: staff.id,
      clientId,
    })
  })

  app.get('/_/pushes', { websocket: true }, (socket, request) => {
    const { token } = request.query as Query
    if (!token) return socket.close(1008, 'no token')
    socket.on('error', () => socket.terminate())
    sockets.waitForPushes(socket, token)
  })
}
