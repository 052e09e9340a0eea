// @vitest-environment happy-dom
import { createApp, type App } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { watchApp } from '@/runtime/app-events'
import { bus } from '@/runtime/bus'
import type { SocketMessage } from './socket'
import { provideStandIns } from './test-services'
import { followOthersChanges, onChange, reportChange, type Subject } from './changes'

const reloaded: (Subject | 'shop 11')[] = []
async function reloadsIn(ms: number) {
  reloaded.length = 0
  await vi.advanceTimersByTimeAsync(ms)
  return [...reloaded]
}

let app: App
beforeEach(() => {
  vi.useFakeTimers()
  provideStandIns({ metadata: { getMuser: () => ({ id: 7 }) as never } })
  app = createApp({
    setup() {
      for (const subject of ['action', 'chat'] as const) onChange(subject, () => reloaded.push(subject))
      onChange(
        'booking',
        () => reloaded.push('shop 11'),
        () => '11,12',
      )
      return () => null
    },
  })
  app.mount(document.createElement('div'))
})
afterEach(() => {
  app.unmount()
  vi.useRealTimers()
})

const setVisibility = (state: DocumentVisibilityState) => {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
  document.dispatchEvent(new Event('visibilitychange'))
}

test('events of the server reload what they are about', async () => {
  followOthersChanges()
  const all = ['action', 'chat', 'shop 11']
  const cases: [event: SocketMessage, string[]][] = [
    [{ ext: { optType: 'ACTION' } }, ['action']],
    [{ ext: { optType: 'SEND' } }, ['chat']],
    [{ ext: { optType: 'ANY_OTHER', customerWechatId: 5 } }, ['chat']],
    [{ ext: { optType: 'SYNC' } }, []],
    [{ ext: {} }, []],
    [{ ext: { optType: 'ANY_OTHER' } }, all],
    [{ ext: { optType: 'ANY_OTHER' }, shopId: 13 }, ['action', 'chat']],
    [{ ext: { optType: 'RESERVATION' }, shopId: 12 }, ['shop 11']],
    [{ ext: { optType: 'RESERVATION' }, shopId: 13 }, []],
    [{ ext: { optType: 'RESERVATION' } }, ['shop 11']],
  ]
  for (const [event, expected] of cases) {
    bus.emit('socket-event', event)
    expect(await reloadsIn(2000), JSON.stringify(event)).toEqual(expected)
  }

  const reloads: string[] = []
  for (let count = 0; count < 10; count++) {
    bus.emit('socket-event', { ext: { optType: 'ACTION' } })
    reloads.push(...(await reloadsIn(1000)))
  }
  expect(reloads, 'with an event each second').toHaveLength(5)
  bus.emit('socket-event', { ext: { optType: 'ACTION' } })
  reportChange('chat')
  expect(await reloadsIn(100), "at once after the user's own change").toEqual(['action', 'chat'])

  for (const event of ['socket-open', 'socket-error', 'socket-open'] as const) {
    reloads.length = 0
    bus.emit(event)
    reloads.push(...(await reloadsIn(100)))
  }
  expect(reloads, 'after a connection was interrupted').toEqual(all)

  watchApp({ query: {} })
  await reloadsIn(3000)
  setVisibility('hidden')
  window.dispatchEvent(new Event('online'))
  bus.emit('socket-event', { ext: { optType: 'ACTION' } })
  expect(await reloadsIn(3000), 'in the background').toEqual([])
  setVisibility('visible')
  expect(await reloadsIn(500), 'until the socket is open again').toEqual([])
  bus.emit('socket-open')
  expect(await reloadsIn(5000), 'only once').toEqual(all)
})
