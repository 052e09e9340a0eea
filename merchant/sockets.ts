import type { FastifyInstance } from 'fastify'
import type { ChangeEvent } from '@/core/changes'
import type { Id } from '@/core/wire'
import type { Backend } from './backend'
import { clientOf } from './http'
import type { Staff } from './salon/records'
import { serialize } from './serialize'
import { rolesOf, seesShop } from './sign-in/roles'

export interface Listener {
  merchantId: Id
  /** Shop of the employee, or `undefined` for head office. */
  shopId?: Id
  userId: Id
  clientId: string
}

interface Connection extends Listener {
  staff: Staff
  isSignedIn: () => boolean
}

interface Socket {
  send: (text: string) => void
  terminate: () => void
  on: (event: 'close', listener: () => void) => void
}

export interface SocketEvent {
  status?: string
  title?: string
  shopId?: Id
  ext?: Record<string, unknown>
}

/** Notice that records of a shop have changed. `userId` is missing if a customer made the change. */
interface Change {
  merchantId: Id
  shopId?: Id
  userId?: Id
  type: ChangeEvent
  id?: Id
}

export type Sockets = ReturnType<typeof createSockets>

/**
 * Creates the list of open sockets: those of signed-in employees, who receive events, and those of phones that wait for push
 * notifications.
 */
export function createSockets() {
  const connections = new Map<Socket, Connection>()
  const phones = new Map<Socket, string>()

  function keepUntilClosed<Kind>(open: Map<Socket, Kind>, socket: Socket, kind: Kind) {
    open.set(socket, kind)
    socket.on('close', () => open.delete(socket))
  }

  function send<Kind>(open: Map<Socket, Kind>, matches: (kind: Kind) => boolean, toText: (kind: Kind) => string) {
    const found = [...open].filter(([, kind]) => matches(kind))
    for (const [socket, kind] of found) socket.send(toText(kind))
    return found.length
  }

  function sendEvent(matches: (connection: Connection) => boolean, event: SocketEvent) {
    for (const [socket, { isSignedIn }] of connections) {
      if (isSignedIn()) continue
      connections.delete(socket)
      socket.terminate()
    }
    return send(connections, matches, ({ staff }) => serialize(event, { me: staff, role: rolesOf(staff)[0] }))
  }

  return {
    connect: (socket: Socket, connection: Connection) => keepUntilClosed(connections, socket, connection),

    /** Sends an event to all connected employees who match the filter. Returns the number of reached connections. */
    pushEvent(filter: Partial<Listener>, event: SocketEvent) {
      const fields = Object.entries(filter) as [keyof Listener, unknown][]
      return sendEvent(connection => fields.every(([name, value]) => connection[name] === value), event)
    },

    pushToReaders: (merchantId: Id, mayRead: (staff: Staff) => boolean, event: SocketEvent) =>
      sendEvent(connection => connection.merchantId === merchantId && mayRead(connection.staff), event),

    /** Notifies all connected employees who may see the shop of a change, so that their screens reload the shop's records. */
    announceChange({ merchantId, shopId, userId, type, id }: Change) {
      const ext = { optType: type, id, ...(userId && { createUser: { id: userId } }) }
      const isOfShop = (connection: Connection) => connection.merchantId === merchantId && seesShop(connection.staff, shopId)
      return sendEvent(isOfShop, { status: 'SUCCESS', shopId, ext })
    },

    /** Adds the connection of a phone that waits for push notifications. The push token is the one with which the user has signed in. */
    waitForPushes: (socket: Socket, pushToken: string) => keepUntilClosed(phones, socket, pushToken),
    /** Sends a push notification to the phones with this push token. Returns the number of reached phones. */
    push: (pushToken: string, message: unknown) =>
      send(
        phones,
        token => token === pushToken,
        () => serialize(message),
      ),

    /** Breaks all connections without a closing handshake, as after a loss of the network. */
    breakOff() {
      for (const socket of [...connections.keys(), ...phones.keys()]) socket.terminate()
    },
  }
}

type Query = Record<string, string | undefined>

/** Adds two web sockets to the server. One sends events to the web app, the other one sends push messages to simulated phones. */
export function addSockets(app: FastifyInstance, { salons, sessions, sockets }: Backend) {
  // The address contains no token, so the connection is only accepted from a client on which the employee is signed in.
  app.get('/api/socket', { websocket: true }, (socket, request) => {
    const { merchantId, userId, clientId = '' } = request.query as Query
    const staff = salons.get(Number(merchantId))?.staff.get(Number(userId))
    const isSignedIn = () => !!staff && sessions.isSignedIn(staff, clientOf(request))
    if (!staff || !isSignedIn()) return socket.close(1008, 'not signed in')
    socket.on('error', () => socket.terminate())
    sockets.connect(socket, { merchantId: Number(merchantId), shopId: staff.shopId, userId: staff.id, clientId, staff, isSignedIn })
  })

  app.get('/_/pushes', { websocket: true }, (socket, request) => {
    const { token } = request.query as Query
    if (!token) return socket.close(1008, 'no token')
    socket.on('error', () => socket.terminate())
    sockets.waitForPushes(socket, token)
  })
}
