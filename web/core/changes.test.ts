// @vitest-environment happy-dom
import { createApp, type App } from 'vue'
import { expect, test, vi } from 'vitest'
import { bus } from '@/runtime/bus'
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

  const cases: [optType: string | undefined, Subject[]][] = [
    ['ACTION', ['action']],
    ['SEND', ['chat']],
    ['ANY_OTHER', ['chat']],
    ['SYNC', []],
    [undefined, []],
  ]
  vi.useFakeTimers()
  for (const [optType, subjects] of cases) {
    reloaded.length = 0
    bus.emit('socket-event', { ext: { optType } })
    await vi.advanceTimersByTimeAsync(100)
    expect(reloaded, optType).toEqual(subjects)
  }

  reloaded.length = 0
  for (const event of ['socket-open', 'socket-error', 'socket-open'] as const) {
    bus.emit(event)
    await vi.advanceTimersByTimeAsync(100)
  }
  expect(reloaded, 'after a connection was interrupted').toEqual(['action', 'chat'])
  vi.useRealTimers()
  app.unmount()
})
