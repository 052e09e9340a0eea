import type { RouteOptions } from 'fastify'
import { expect, test, vi } from 'vitest'
import { lanxin } from './demo/people'
import { openTestServer, owner } from './test-server'

const routes = vi.hoisted((): RouteOptions[] => [])
vi.mock('./http', async importOriginal => {
  const { createWebServer, ...rest } = await importOriginal<typeof import('./http')>()
  const createListedServer = () => createWebServer().addHook('onRoute', route => void routes.push(route))
  return { ...rest, createWebServer: createListedServer }
})

const nested = (depth: number): object => (depth ? { name: nested(depth - 1) } : {})
const tooLong = { text: 'x'.repeat(100_000), list: Array(10_000).fill('x') }
const unexpected = { number: 7, record: nested(50) }

test('endpoints refuse long texts and lists, and unexpected values break no list', async () => {
  const { ask } = await openTestServer()
  const described = routes.flatMap(({ method, url, config }) => {
    const body = config?.body
    return body ? [{ endpoint: `${String(method)} ${url.replace('/api', '').replace(':merchantId', String(lanxin))}`, body }] : []
  })
  expect(described.length).toBeGreaterThan(80)

  const accepted: string[] = []
  for (const { endpoint, body } of described) {
    const fields = Object.keys(body.fields ?? body.item?.fields ?? {})
    for (const name of fields.length ? fields : ['queryParam']) {
      const send = async (value: unknown) => (await ask(owner, endpoint, body.item ? [{ [name]: value }] : { [name]: value })).status
      for (const [kind, value] of Object.entries(tooLong)) if ((await send(value)) !== 400) accepted.push(`${endpoint} ${name}: ${kind}`)
      for (const [kind, value] of Object.entries(unexpected)) if ((await send(value)) >= 500) accepted.push(`${endpoint} ${name}: ${kind}`)
    }
  }
  // Pictures are sent as long texts.
  expect(accepted).toEqual([expect.stringContaining('base64Img: text'), expect.stringContaining('imgBase64: text')])

  for (const list of ['customer/search_new', 'daily_action']) {
    expect((await ask(owner, `POST /customer/${lanxin}/${list}`, { pageSize: 1000 })).code).toBe('SUCCESS')
  }
})
