import { bus } from '@/runtime/bus'
import type { Environment } from './environment'
import { parseJson } from './json'
import type { ChatMessage } from './records/wechat'
import { toSecureOrigin, setting } from './settings'
import type { Id } from './wire'

export interface SocketMessage {
  status?: string
  title?: string
  shopId?: Id
  ext?: {
    optType?: string
    sendType?: string
    createUser?: { id: Id }
    id?: Id
    customerWechatId?: Id
    wechatHistory?: ChatMessage
    [field: string]: unknown
  }
  [field: string]: unknown
}

const pingEvery = 10_000
const reconnectAfter = 1000

const log = (text: string, ...more: unknown[]) => console.log('WebSocket', text, ...more)

/** The connection through which the server reports events. It is restored after errors, until `close` is called. */
export function createSocket({ environment }: { environment: Environment }) {
  const host = toSecureOrigin(setting('socketHosts')[environment.getEnvFunc()] ?? '', 'ws')

  let socket: WebSocket | undefined
  let nurl = ''
  let pingTimer: ReturnType<typeof setTimeout> | undefined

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
    task.onerror = whileCurrent(() => {
      bus.emit('socket-error')
      setTimeout(
        whileCurrent(() => initWebSocket()),
        reconnectAfter,
      )
    })
    task.onmessage = whileCurrent(({ data }: MessageEvent) => {
      log('收到socket信息', data)
      const message = typeof data === 'string' ? parseJson<SocketMessage>(data) : data
      if (message) bus.emit('socket-event', message)
    })
  }

  /** Connects the socket for a user. Without arguments, connects again for the last user, if there is one. */
  function initWebSocket(merchantId?: Id, shopId?: Id | '', userId?: Id, clientId?: string) {
    const url = checkUrl(merchantId, shopId, userId, clientId)
    if (url) connect(url)
  }

  /** Sends a text through the socket. If there is no connection, the text is lost, and a new connection is opened for later texts. */
  function sendWSPush(data: string) {
    if (socket?.readyState === WebSocket.OPEN) return socket.send(data)
    if (socket) log('消息发送失败', `readyState ${socket.readyState}`)
    if (socket?.readyState !== WebSocket.CONNECTING) initWebSocket()
  }

  /** Sends `data`, and then a ping at regular intervals, which keeps the connection open. */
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
