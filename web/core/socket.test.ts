// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { bus } from '@/runtime/bus'
import type { Environment } from './environment'
import { createSocket } from './socket'

class FakeSocket {
  static CONNECTING = 0
  static OPEN = 1
  static all: FakeSocket[] = []
  readyState = 0
  sent: string[] = []
  onopen?: () => void
  onerror?: () => void
  onmessage?: (event: { data: string }) => void
  constructor(readonly url: string) {
    FakeSocket.all.push(this)
  }
  send = (data: string) => this.sent.push(data)
  close = () => (this.readyState = 3)
  open() {
    this.readyState = 1
    this.onopen?.()
  }
}

const last = () => FakeSocket.all.at(-1)!
const make = () => createSocket({ environment: { getEnvFunc: () => 0 } as Environment })

beforeEach(() => {
  FakeSocket.all = []
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', FakeSocket)
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
  window.QUORVIA_SETTINGS = { socketHosts: ['live.example'] }
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('it asks for somebody, and for nobody without a name', () => {
  const socket = make()
  socket.initWebSocket()
  socket.initWebSocket(1, '', undefined, 'APP')
  expect(FakeSocket.all).toHaveLength(0)
  socket.initWebSocket(1, '', 5, 'APP')
  expect(last().url).toMatch(/^wss:\/\/live\.example\/api\/socket\?merchantId=1&shopId=&userId=5&clientId=APP&ts=\d+$/)
})

test('it comes back a second after an error, and at the next ping after the server has hung up', () => {
  const socket = make()
  socket.initWebSocket(1, 2, 5)
  const { url } = last()
  last().onerror!()
  vi.advanceTimersByTime(999)
  expect(FakeSocket.all).toHaveLength(1)
  vi.advanceTimersByTime(1)
  expect(FakeSocket.all).toHaveLength(2)

  last().open()
  expect(last().sent).toEqual(['ping'])
  last().readyState = 3
  vi.advanceTimersByTime(10_000)
  expect(FakeSocket.all).toHaveLength(3)
  expect(last().url).toBe(url)
  vi.advanceTimersByTime(10_000)
  expect(FakeSocket.all, 'a slow line is given its time').toHaveLength(3)
})

test('one line at a time: the last person asked for, and none after closing', () => {
  const socket = make()
  const heard = vi.fn()
  const off = bus.on('socket-event', heard)
  socket.initWebSocket(1, 2, 5)
  socket.initWebSocket(1, 2, 6)
  const [first, second] = FakeSocket.all as [FakeSocket, FakeSocket]
  expect(first.readyState).toBe(3)
  first.onmessage!({ data: '{"title":"old"}' })
  second.onmessage!({ data: 'no json' })
  second.onmessage!({ data: '{"title":"new"}' })
  expect(heard.mock.calls).toEqual([[{ title: 'new' }]])

  socket.close()
  second.onerror!()
  vi.advanceTimersByTime(60_000)
  expect(FakeSocket.all).toHaveLength(2)
  off()
})
