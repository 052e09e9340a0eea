import type { FastifyInstance } from 'fastify'
import type { ChangeEvent } from '@/core/changes'
import type { Id } from '@/core/wire'
import type { Backend } from './backend'

/** Who listens on a socket. */
export interface Listener {
  merchantId: Id
  shopId?: Id
  userId: Id
  clientId: string
}

interface Socket {
  send: (text: string) => void
  terminate: () => void
  on: (event: 'close', listener: () => void) => void
}

/** A live event, as the web app's pages read it. */
export interface SocketEvent {
  status?: string
  title?: string
  shopId?: Id
  ext?: Record<string, unknown>
}

export type Sockets = ReturnType<typeof createSockets>

/** The open sockets of signed-in staff, and of the phones that wait for pushes. */
export function createSockets() {
  const listeners = new Map<Socket, Listener>()
  const phones = new Map<Socket, string>()

  function keep<Kind>(open: Map<Socket, Kind>, socket: Socket, kind: Kind) {
    open.set(socket, kind)
    socket.on('close', () => open.delete(socket))
  }

  /** Returns how many got it. */
  function send<Kind>(open: Map<Socket, Kind>, isFor: (kind: Kind) => boolean, message: unknown) {
    const found = [...open].filter(([, kind]) => isFor(kind))
    for (const [socket] of found) socket.send(JSON.stringify(message))
    return found.length
  }

  /** Sends an event to the listeners that match all fields of the filter: a merchant's employees, a shop's, or one person. */
  function pushEvent(filter: Partial<Listener>, event: SocketEvent) {
    const matches = (listener: Listener) =>
      Object.entries(filter).every(([key, value]) => listener[key as keyof Listener] === value)
    return send(listeners, matches, event)
  }

  return {
    pushEvent,
    listen: (socket: Socket, listener: Listener) => keep(listeners, socket, listener),

    /** Tells the screens of a shop, and those of head office, about a change that an employee has made. */
    announceChange({ merchantId, shopId, userId }: Pick<Listener, 'merchantId' | 'shopId' | 'userId'>, optType: ChangeEvent, id?: Id) {
      const event = { status: 'SUCCESS', shopId, ext: { optType, id, createUser: { id: userId } } }
      // Head office belongs to no shop.
      for (const listeningShop of new Set([shopId, undefined])) pushEvent({ merchantId, shopId: listeningShop }, event)
    },

    /** A phone waits for pushes under the token it also signs in with. */
    waitForPushes: (socket: Socket, pushToken: string) => keep(phones, socket, pushToken),
    push: (pushToken: string, message: unknown) => send(phones, token => token === pushToken, message),

    /** Ends all connections without a word. */
    breakOff() {
      for (const socket of [...listeners.keys(), ...phones.keys()]) socket.terminate()
    },
  }
}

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
