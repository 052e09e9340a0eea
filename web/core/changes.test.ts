// @vitest-environment happy-dom
import { createApp, type App } from 'vue'
import { expect, test, vi } from 'vitest'
import { bus } from '@/runtime/bus'
import type { SocketMessage } from './socket'
import { followOthersChanges, onChange, type Subject } from './changes'

test('events of the server reload what they are about', async () => {
  const reloaded: Subject[] = []
  const app: App = createApp({
    setup() {
      for (const subject of ['action', 'chat'] as const) onChange(subject, () => reloaded.push(subject))
      return () => null
    },
  })
  app.mount(document.createElement('div'))
  followOthersChanges()

  const cases: [ext: SocketMessage['ext'], Subject[]][] = [
    [{ optType: 'ACTION' }, ['action']],
    [{ optType: 'SEND' }, ['chat']],
    [{ optType: 'ANY_OTHER', customerWechatId: 5 }, ['chat']],
    [{ optType: 'SYNC' }, []],
    [{}, []],
    [{ optType: 'ANY_OTHER' }, ['action', 'chat']],
  ]
  vi.useFakeTimers()
  const setTimer = vi.spyOn(globalThis, 'setTimeout')
  for (const [ext, subjects] of cases) {
    reloaded.length = 0
    bus.emit('socket-event', { ext })
    await vi.advanceTimersByTimeAsync(100)
    expect(reloaded, JSON.stringify(ext)).toEqual(subjects)
  }
  // Unlike the fake timers, browsers don't call a function at once if its delay is a very negative number.
  expect(setTimer.mock.calls.filter(([, delay]) => (delay ?? 0) < 0)).toEqual([])

  reloaded.length = 0
  for (let count = 0; count < 20; count++) {
    bus.emit('socket-event', { ext: { optType: 'ANY_OTHER' } })
    await vi.advanceTimersByTimeAsync(100)
  }
  expect(reloaded, 'soon after everything was reloaded').toEqual([])
  await vi.advanceTimersByTimeAsync(5000)
  expect(reloaded).toEqual(['action', 'chat'])

  reloaded.length = 0
  for (const event of ['socket-open', 'socket-error', 'socket-open'] as const) {
    bus.emit(event)
    await vi.advanceTimersByTimeAsync(100)
  }
  expect(reloaded, 'after a connection was interrupted').toEqual(['action', 'chat'])
  vi.useRealTimers()
  app.unmount()
})
