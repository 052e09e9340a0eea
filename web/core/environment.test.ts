// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createEnvironment } from './environment'
import type { Monitor } from './monitor/monitor'
import { createStorage } from './storage'

const db = createStorage()
const monitor = { warn: vi.fn(), sendAppError: vi.fn() }
const make = () => createEnvironment({ db, monitor: () => monitor as unknown as Monitor })

beforeEach(() => {
  localStorage.clear()
  window.QUORVIA_SETTINGS = {
    serverHost: 'salon.example',
    imageHost: 'https://img.example/',
    secondImageHost: 'img2.example',
    testImageHost: 'http://127.0.0.1:8080',
  }
})
afterEach(() => {
  delete window.hostbridge
  delete window.device
  delete navigator.appplugin
})

test.each([
  [0, 'https://salon.example/api', 'https://salon.example/h5/#/', 'https://img.example/'],
  ['1', 'https://salon.example/staging/api', 'https://salon.example/staging/h5/#/', 'https://img.example/'],
  ['3', 'https://salon.example/test/api', 'https://salon.example/test/h5/#/', 'http://127.0.0.1:8080/'],
  [4, 'https://salon.example/prestg2/api', 'https://salon.example/prestg2/h5/#/', 'http://127.0.0.1:8080/'],
  [7, 'https://salon.example/api', 'https://salon.example/', 'https://img.example/'],
])('environment %s', (index, api, pages, pictures) => {
  const environment = make()
  environment.setEnvFunc(index)
  expect(environment.baseURL).toBe(api)
  expect(environment.h5BaseURL).toBe(pages)
  expect(environment.sourceUrl).toBe(pictures)
  expect(make().getEnvFunc()).toBe(Number(index))
})

test('a plain http address is taken for this machine alone', () => {
  window.QUORVIA_SETTINGS = { serverHost: 'http://salon.example' }
  expect(make().baseURL).toBe('https://salon.example/api')
  window.QUORVIA_SETTINGS = { serverHost: 'http://localhost:4000' }
  expect(make().baseURL).toBe('http://localhost:4000/api')
})

test('the push token comes from the phone, else its id, and is asked for once', async () => {
  expect(await make().getPushToken()).toBe('wecom')

  window.hostbridge = {}
  window.device = { uuid: 'phone-1' }
  expect(await make().getPushToken()).toBe('phone-1')

  const appMetadata = vi.fn((answer: (metadata: string) => void) => answer('{"token":""}'))
  navigator.appplugin = { appMetadata } as unknown as typeof navigator.appplugin
  const environment = make()
  expect([await environment.getPushToken(), await environment.getPushToken()]).toEqual(['phone-1', 'phone-1'])
  expect(appMetadata).toHaveBeenCalledTimes(1)

  appMetadata.mockImplementation(answer => answer('{"token":"t1"}'))
  expect(await make().getPushToken()).toBe('t1')
  appMetadata.mockImplementation(answer => answer('<html>'))
  await expect(make().getPushToken()).rejects.toThrow('Parse json error')
  expect(monitor.sendAppError).toHaveBeenCalledWith(expect.any(Error), 'getPushToken')

  vi.useFakeTimers()
  appMetadata.mockImplementation(() => undefined)
  const failed = expect(make().getPushToken()).rejects.toThrow('timed out')
  await vi.advanceTimersByTimeAsync(5000)
  await failed
  vi.useRealTimers()
})
