// @vitest-environment node
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { controlsAt } from './controls/remote'
import { startMerchant } from './server'

const webRoot = mkdtempSync(join(tmpdir(), 'web-'))
mkdirSync(join(webRoot, 'assets'))
writeFileSync(join(webRoot, 'index.html'), '<html><head><title>Quorvia</title></head></html>')
writeFileSync(join(webRoot, 'assets/index-B4Yt5gJM.js'), 'start()')

const merchant = await startMerchant({ port: 0, webRoot })
const controls = controlsAt(merchant.url)
const [, owner] = merchant.people
afterAll(async () => {
  await merchant.close()
  rmSync(webRoot, { recursive: true })
})

test('the app is served packed, its page anew each time and its hashed files once', async () => {
  const page = await fetch(merchant.url)
  expect(page.headers.get('cache-control')).toBe('no-cache')
  const script = await fetch(`${merchant.url}/assets/index-B4Yt5gJM.js`, { headers: { 'accept-encoding': 'br' } })
  expect(script.headers.get('cache-control')).toContain('immutable')
  expect(script.headers.get('content-encoding')).toBe('br')
  expect(await script.text()).toBe('start()')
  expect((await fetch(`${merchant.url}/..%2f..%2fetc/passwd`)).status).toBe(404)

  const inWecom = await (await fetch(new URL('/', merchant.wecomUrl))).text()
  expect(inWecom).toMatch(/^<html><head><script>[^]+wxwork[^]+<\/script><title>/)
})

test('troubles on request', async () => {
  const probe = () => fetch(`${merchant.url}/api/account/${owner.mobile}`)
  await controls.failNext({ path: '/account/', status: 503 })
  expect((await probe()).status).toBe(503)
  expect((await probe()).status).toBe(200)
  await controls.goAway({ ms: 200 })
  await expect(probe()).rejects.toThrow()
  await new Promise(resolve => setTimeout(resolve, 210))
  expect((await probe()).status).toBe(200)
})

test('a taken port is refused and leaves nothing open', async () => {
  const port = Number(new URL(merchant.url).port)
  await expect(startMerchant({ port })).rejects.toMatchObject({ code: 'EADDRINUSE', port })
})

test('WeCom sends a code back to the app only', async () => {
  const wecom = new URL(merchant.wecomUrl).origin
  const ask = (back: string) => fetch(
    `${wecom}/connect/oauth2/confirm?mobile=${owner.mobile}&redirect_uri=${encodeURIComponent(back)}`,
    { redirect: 'manual' },
  )
  const granted = await ask(`${wecom}/#/pages/index/index?taskId=3`)
  expect(granted.headers.get('location')).toMatch(/\/\?code=[\w-]+&state=STATE#\/pages\/index\/index\?taskId=3$/)
  expect((await ask('https://example.com/')).status).toBe(400)
})
