// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { awaitFrameSignIn } from './frame-sign-in'

const startFramedSession = vi.fn()
const wait = () => awaitFrameSignIn({ startFramedSession })
const authority = encodeURIComponent('{"SSY":true}')
const post = (origin: string, data: unknown) => window.dispatchEvent(new MessageEvent('message', { origin, data }))

beforeEach(() => {
  vi.useFakeTimers()
  startFramedSession.mockClear()
  vi.stubGlobal('top', {})
  window.QUORVIA_SETTINGS = { frameParentOrigin: 'https://parent.example' }
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('only the configured page signs somebody in, and only with a message that can be read', async () => {
  const signedIn = wait()
  post('https://other.example', { type: 'QYR_AUTH', token: 't', authority, userId: 5 })
  post('https://parent.example', { type: 'QYR_AUTH', token: 't', authority: '%', userId: 5 })
  post('https://parent.example', { type: 'QYR_AUTH', token: 't', authority })
  post('https://parent.example', 'hello')
  expect(startFramedSession).not.toHaveBeenCalled()
  post('https://parent.example', { type: 'QYR_AUTH', token: 't', authority, userId: 5 })
  await signedIn
  expect(startFramedSession).toHaveBeenCalledExactlyOnceWith(5, 't', { SSY: true })
})

test('the first page waits five seconds at most, and not at all where nobody may sign in', async () => {
  const done = vi.fn()
  void wait().then(done)
  await vi.advanceTimersByTimeAsync(4999)
  expect(done).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(done).toHaveBeenCalled()
  window.QUORVIA_SETTINGS = {}
  await wait()
})
