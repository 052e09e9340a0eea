import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { awaitFrameSignIn } from './frame-sign-in'
import type { MetadataStore } from './metadata/store'
import { createStorage } from './storage'

const db = createStorage()
const metadata = { clearOther: vi.fn(), saveNow: vi.fn(), setConfig: vi.fn(), setUser: vi.fn(), getUser: vi.fn(async () => ({})) }
const wait = () => awaitFrameSignIn({ db, metadata: metadata as unknown as MetadataStore })
const authority = encodeURIComponent('{"SSY":true}')
const post = (origin: string, data: unknown) => window.dispatchEvent(new MessageEvent('message', { origin, data }))

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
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
  post('https://parent.example', 'hello')
  expect(db.getItem('qyr_business_token')).toBeNull()
  post('https://parent.example', { type: 'QYR_AUTH', token: 't', authority, userId: 5 })
  await signedIn
  expect(db.getItem('qyr_business_token')).toBe('t')
  expect(metadata.setConfig).toHaveBeenCalledExactlyOnceWith({ SSY: true })
  expect(metadata.setUser).toHaveBeenCalledExactlyOnceWith({ id: 5 })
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
