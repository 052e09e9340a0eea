// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { getBrowserInfo, getOsVersion } from './agent'
import { createStorage } from '../storage'
import { createMonitor, withoutNumbers } from './monitor'
import { bus } from '@/runtime/bus'
import type { Page } from '@/runtime/stack'

const server = vi.fn(
  async (address: unknown) => new Response('{"message":"no","token":"t"}', { status: String(address).includes('broken') ? 500 : 200 }),
)

interface Sent {
  data: { name: string | null; type: string; url: string; ext?: Record<string, unknown> }
  breadcrumb: { event: string }[]
}
const reports = () =>
  server.mock.calls
    .filter(([address]) => address === 'https://watch.example/in')
    .map(([, init]: unknown[]) => JSON.parse((init as { body: string }).body) as Sent)

const options = { apikey: 'k', dsn: 'watch.example/in', name: 'qyr_crm', webVitals: false, randomCollection: 1 }

beforeEach(() => {
  server.mockClear()
  vi.stubGlobal('fetch', server)
  vi.stubGlobal('requestIdleCallback', (work: () => void) => setTimeout(work))
})

test('without an address it watches nothing', () => {
  const { error } = console
  const monitor = createMonitor({ db: createStorage() })
  monitor.init({ ...options, dsn: '' })
  monitor.warn('x')
  expect(server).not.toHaveBeenCalled()
  expect(console.error).toBe(error)
})

test('failed requests are told with the last steps, good ones once an hour, its own never', async () => {
  const monitor = createMonitor({ db: createStorage() })
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  monitor.init(options)
  for (let step = 0; step < 31; step++) monitor.pusBreadcrumb({ event: 'click', el: String(step), xpath: '' })

  await fetch('/good/1?a=1')
  await fetch('/good/1?a=2')
  await fetch('/broken', { method: 'POST', body: '{"password":"p"}', headers: { Authorization: 'Bearer t' } })
  await vi.waitFor(() => expect(reports()).toHaveLength(3))
  console.error('lost', { config: { token: 't' } })

  const [view, failure, timing, log] = ['pv', 'error', 'ApiSpeedReport', null].map(name => reports().find(({ data }) => data.name === name))
  expect(view!.data).toMatchObject({ message: '' })
  expect(timing!.data).toMatchObject({ name: 'ApiSpeedReport', ext: { url: '/good/1?a=1' } })
  expect(timing!.breadcrumb).toEqual([])
  expect(failure!.data).toMatchObject({
    type: 'NETERROR',
    ext: { method: 'POST', body: '{"password":"***"}', headers: {}, response: '{"message":"no","token":"***"}' },
  })
  expect(failure!.breadcrumb).toHaveLength(30)
  expect(log!.data).toMatchObject({ name: null, type: 'LOG', ext: ['lost', { config: { token: '***' } }] })
})

test.each([
  [new TypeError('x is undefined'), { message: 'x is undefined', stack: expect.any(String) }],
  [new Error('no answer for 13900000011'), { message: 'no answer for ***', stack: expect.not.stringContaining('139') }],
  ['no answer for 13900000011', { message: 'no answer for ***' }],
  [
    { code: 'FAIL', message: '13900000011已被使用', content: { name: '顾清扬' } },
    { code: 'FAIL', message: '***已被使用' },
  ],
  [{ errMsg: 'getLocation:fail' }, { message: 'getLocation:fail' }],
  [{ customer: '顾清扬' }, { message: '[object Object] customer' }],
  [undefined, { message: 'undefined' }],
])('the thrown value %o is reported as %o', (thrown, error) => {
  const monitor = createMonitor({ db: createStorage() })
  monitor.init(options)
  monitor.sendAppError(thrown, 'login')
  expect(reports().at(-1)!.data.ext).toEqual({ error })
})

test('each page that opens is reported with its own address', async () => {
  const monitor = createMonitor({ db: createStorage() })
  monitor.init({ ...options, spa: true })
  const [home, customer] = [
    ['/home', {}],
    ['/customer', { id: '7' }],
  ].map(([path, query]) => ({ visit: { path, query, params: {} } }) as Page)
  bus.emit('route-animate', { dir: 'forward', to: home! })
  bus.emit('route-animate', { dir: 'forward', to: customer!, from: home })
  bus.emit('route-animate', { dir: 'back', to: home!, from: customer })
  const changes = () =>
    reports()
      .filter(({ data }) => data.name === 'PageChange')
      .map(({ data }) => data.url.split('#')[1])
  await vi.waitFor(() => expect(changes()).toEqual(['/customer?id=7', '/home']))
})

test('ids in an address are left out to put timings together', () => {
  expect(withoutNumbers('https://x/customer/123/detail/45?a=1')).toBe('https://x/customer/detail/')
})

test.each([
  [
    'Mozilla/5.0 (iPhone; CPU iPhone OS 15_4 like Mac OS X) AppleWebKit/605 Version/15.4 Safari/604.1',
    'IOS 15.4',
    ['iphone;', 'safari', '604.1'],
  ],
  [
    'Mozilla/5.0 (Linux; Android 12; M2) AppleWebKit/537.36 Chrome/100.0.1 Mobile Safari/537.36',
    'Android 12',
    ['linux;', 'chrome', '100.0.1'],
  ],
  ['Mozilla/5.0 (Windows NT 10.0; Win64) Gecko Firefox/99.0', 'Windows 10', ['windows', 'firefox', '99.0']],
])('%s', (agent, system, browser) => {
  expect(getOsVersion(agent)).toBe(system)
  expect(getBrowserInfo(agent)).toEqual(browser)
})
