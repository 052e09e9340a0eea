import type { FastifyInstance } from 'fastify'
import type { ChangeEvent } from '@/core/changes'
import type { Id } from '@/core/wire'
import type { Backend } from './backend'
import { clientOf } from './http'
import type { Staff } from './salon/records'
import { seesShop } from './sign-in/roles'

/** The employee who is connected by a socket. */
export interface Listener {
  merchantId: Id
  /** `undefined` for head office. */
  shopId?: Id
  userId: Id
  clientId: string
}

interface Connection extends Listener {
  staff: Staff
  /** False after the employee has signed out. */
  isSignedIn: () => boolean
}

interface Socket {
  send: (text: string) => void
  terminate: () => void
  on: (event: 'close', listener: () => void) => void
}

/** A live event as the web app reads it. */
export interface SocketEvent {
  status?: string
  title?: string
  shopId?: Id
  ext?: Record<string, unknown>
}

/** A change that an employee, or a customer without a `userId`, has made to records of a shop. */
interface Change {
  merchantId: Id
  /** `undefined` for records of head office. */
  shopId?: Id
  userId?: Id
  type: ChangeEvent
  id?: Id
}

export type Sockets = ReturnType<typeof createSockets>

/** The open sockets of signed-in employees, and of phones waiting for push notifications. */
export function createSockets() {
  const connections = new Map<Socket, Connection>()
  const phones = new Map<Socket, string>()

  function keep<Kind>(open: Map<Socket, Kind>, socket: Socket, kind: Kind) {
    open.set(socket, kind)
    socket.on('close', () => open.delete(socket))
  }

  /** Sends a message to all matching sockets and returns their number. */
  function send<Kind>(open: Map<Socket, Kind>, matches: (kind: Kind) => boolean, message: unknown) {
    const found = [...open].filter(([, kind]) => matches(kind))
    for (const [socket] of found) socket.send(JSON.stringify(message))
    return found.length
  }

  function sendEvent(matches: (connection: Connection) => boolean, event: SocketEvent) {
    for (const [socket, { isSignedIn }] of connections) {
      if (isSignedIn()) continue
      connections.delete(socket)
      socket.terminate()
    }
    return send(connections, matches, event)
  }

  return {
    connect: (socket: Socket, connection: Connection) => keep(connections, socket, connection),

    /** Sends an event to the employees that match all fields of the filter. */
    pushEvent(filter: Partial<Listener>, event: SocketEvent) {
      const fields = Object.entries(filter) as [keyof Listener, unknown][]
      return sendEvent(connection => fields.every(([name, value]) => connection[name] === value), event)
    },

    /** Sends an event to those employees of a merchant who may read it. */
    pushToReaders: (merchantId: Id, mayRead: (staff: Staff) => boolean, event: SocketEvent) =>
      sendEvent(connection => connection.merchantId === merchantId && mayRead(connection.staff), event),

    /** Tells the screens of a shop and of head office about a change, so that they reload the records. */
    announceChange({ merchantId, shopId, userId, type, id }: Change) {
      const ext = { optType: type, id, ...(userId && { createUser: { id: userId } }) }
      const isOfShop = (connection: Connection) => connection.merchantId === merchantId && seesShop(connection.staff, shopId)
      return sendEvent(isOfShop, { status: 'SUCCESS', shopId, ext })
    },

    /** Phones wait for push notifications with the push token they also sign in with. */
    waitForPushes: (socket: Socket, pushToken: string) => keep(phones, socket, pushToken),
    push: (pushToken: string, message: unknown) => send(phones, token => token === pushToken, message),

    /** Breaks all connections without a closing handshake. */
    breakOff() {
      for (const socket of [...connections.keys(), ...phones.keys()]) socket.terminate()
    },
  }
}

type Query = Record<string, string | undefined>

/** Adds the sockets for live events and for push notifications. */
export function addSockets(app: FastifyInstance, { salons, sessions, sockets }: Backend) {
  // The address names an employee and carries no token. The employee must be signed in on the client that connects.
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
