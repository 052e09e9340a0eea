import { bus } from '@/runtime/bus'
import type { Environment } from './environment'
import { parseJson } from './json'
import type { ChatMessage } from './records/wechat'
import { toSecureOrigin, setting } from './settings'
import type { Id } from './wire'

/** A live event from the merchant's server. */
export interface SocketMessage {
  status?: string
  title?: string
  shopId?: Id
  ext?: {
    optType?: string
    sendType?: string
    /** The user who caused the event. Events that a user has caused are ignored in that user's own app. */
    createUser?: { id: Id }
    id?: Id
    customerWechatId?: Id
    /** The chat message, if the event is about one. */
    wechatHistory?: ChatMessage
    [field: string]: unknown
  }
  [field: string]: unknown
}

const pingEvery = 10_000
const reconnectAfter = 1000

const log = (text: string, ...more: unknown[]) => console.log('WebSocket', text, ...more)

/**
 * The one line to the merchant's server over which it tells what happens. It comes back by itself after an error and,
 * at the next ping, after the server has closed it; only `close` ends it.
 */
export function createSocket({ environment }: { environment: Environment }) {
  const host = toSecureOrigin(setting('socketHosts')[environment.getEnvFunc()] ?? '', 'ws')

  let socket: WebSocket | undefined
  /** Address of the last connection, for reconnecting. */
  let nurl = ''
  let pingTimer: ReturnType<typeof setTimeout> | undefined

  /** The address for a member of staff; without one, that of the last connection. */
  function checkUrl(merchantId?: Id, shopId?: Id | '', userId?: Id, clientId = '') {
    if (!host || !merchantId || !userId) return nurl
    const query = { merchantId, shopId: shopId ?? '', userId, clientId, ts: Date.now() }
    return `${host}/api/socket?${new URLSearchParams(query as unknown as Record<string, string>)}`
  }

  function connect(url: string) {
    socket?.close(1000)
    const task = new WebSocket(url)
    socket = task
    nurl = url
    const whileCurrent =
      <Input>(handle: (input: Input) => void) =>
      (input: Input) => {
        if (socket === task) handle(input)
      }
    task.onopen = whileCurrent(() => {
      log('连接已打开')
      sendPing()
      bus.emit('socket-open')
    })
    task.onerror = whileCurrent(() => setTimeout(whileCurrent(() => initWebSocket()), reconnectAfter))
    task.onmessage = whileCurrent(({ data }: MessageEvent) => {
      log('收到socket信息', data)
      const message = typeof data === 'string' ? parseJson<SocketMessage>(data) : data
      if (message) bus.emit('socket-event', message)
    })
  }

  /** Connects for a member of staff, in place of whoever was connected; without arguments it reconnects. */
  function initWebSocket(merchantId?: Id, shopId?: Id | '', userId?: Id, clientId?: string) {
    const url = checkUrl(merchantId, shopId, userId, clientId)
    if (url) connect(url)
  }

  /** What can't be sent is lost; the line is opened again for what comes next, unless it is just being opened. */
  function sendWSPush(data: string) {
    if (socket?.readyState === WebSocket.OPEN) return socket.send(data)
    if (socket) log('消息发送失败', `readyState ${socket.readyState}`)
    if (socket?.readyState !== WebSocket.CONNECTING) initWebSocket()
  }

  function sendPing(interval = pingEvery, data = 'ping') {
    clearTimeout(pingTimer)
    sendWSPush(data)
    pingTimer = setTimeout(sendPing, interval)
  }

  return {
    initWebSocket,
    checkUrl,
    sendWSPush,
    sendPing,
    /** Ends the connection for good, until the next `initWebSocket`. */
    close() {
      clearTimeout(pingTimer)
      const last = socket
      socket = undefined
      nurl = ''
      last?.close(1000)
    },
  }
}

export type SocketClient = ReturnType<typeof createSocket>
