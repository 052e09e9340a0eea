// @vitest-environment happy-dom
import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { provideServices, type Services } from '@/core/services'
import { documentUrl, useCopyright } from './use-copyright'

const scope = effectScope()

beforeEach(() => {
  vi.useFakeTimers()
  window.QUORVIA_SETTINGS = { assetHost: 'assets.example' }
  provideServices({ theme: { name: 'Quorvia' } } as Services)
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each([
  ['useragreement', 'Quorvia', 'useragreement_app.html'],
  ['privacypolicy', 'Quorvia', 'privacypolicy_app.html'],
  ['copyright', 'Quorvia', 'privacypolicy_app.html'],
  [undefined, '美 & 丽', 'privacypolicy_app.html?tvname=%E7%BE%8E%20%26%20%E4%B8%BD'],
])('%s of %s lies at %s', (linkKey, tName, page) => {
  expect(documentUrl(linkKey, tName)).toBe(`https://assets.example/app/copyright/notice/${page}`)
})

test.each([
  ['the host answers and the frame loads', { ok: false, type: 'opaque' }, true, true],
  ['the document is missing', { ok: false, type: 'basic' }, true, false],
  ['the host does not answer', undefined, true, false],
  ['the frame never loads', { ok: true }, false, false],
])('%s', async (_, answer, frameLoads, showsDocument) => {
  vi.stubGlobal('fetch', () => (answer ? Promise.resolve(answer) : Promise.reject(new TypeError())))
  const { showWebView, isLoading, handleLoad } = scope.run(useCopyright)!
  if (frameLoads) handleLoad()
  await vi.advanceTimersByTimeAsync(8000)
  expect(showWebView.value).toBe(showsDocument)
  expect(isLoading.value).toBe(false)
})
