// @vitest-environment node
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { controlsAt } from './controls/remote'
import { startMerchant } from './server'
import { openWebFiles } from './web-files'

const webRoot = mkdtempSync(join(tmpdir(), 'web-'))
mkdirSync(join(webRoot, 'assets'))
writeFileSync(join(webRoot, 'index.html'), '<html><head><title>Quorvia</title></head></html>')
writeFileSync(join(webRoot, 'assets/index-B4Yt5gJM.js'), 'start()')

const merchant = await startMerchant({ port: 0, web: openWebFiles(webRoot), size: 'small' })
const controls = controlsAt(merchant.url)
const owner = merchant.people[1]!
afterAll(async () => {
  await merchant.close()
  rmSync(webRoot, { recursive: true })
})

test('the app is served compressed, and only files with a hash are cached', async () => {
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

test.each([
  ['bytes=0-1', 206, 'bytes 0-1/', 'RI'],
  ['bytes=1-3', 206, 'bytes 1-3/', 'IFF'],
  ['bytes=99999999-', 416, 'bytes */', ''],
])('a sound is sent in parts, as Safari needs it: %s', async (range, status, contentRange, text) => {
  const part = await fetch(`${merchant.url}/site/sound.wav`, { headers: { range } })
  expect([part.status, part.headers.get('content-range')]).toEqual([status, expect.stringContaining(contentRange)])
  expect(await part.text()).toBe(text)
})

test('faults can be caused', async () => {
  const probe = () => fetch(`${merchant.url}/api/account/${owner.mobile}`)
  await controls.failNext({ path: '/account/', status: 503 })
  expect((await probe()).status).toBe(503)
  expect((await probe()).status).toBe(200)
  await controls.refuseNext({ path: '/account/', message: '请稍后' })
  expect(await (await probe()).json()).toMatchObject({ success: false, message: '请稍后' })
  await controls.delayNext({ path: '/account/', ms: 100 })
  const asked = Date.now()
  expect((await probe()).status).toBe(200)
  expect(Date.now() - asked).toBeGreaterThan(90)
  await controls.goAway({ ms: 200 })
  await expect(probe()).rejects.toThrow()
  await new Promise(resolve => setTimeout(resolve, 210))
  expect((await probe()).status).toBe(200)
})

test('a request whose response is lost is carried out, and the next try is refused', async () => {
  const call = async (path: string, body: object, token = '') => {
    const headers = { 'content-type': 'application/json', authorization: `Bearer ${token}` }
    return (await fetch(`${merchant.url}/api${path}`, { method: 'POST', headers, body: JSON.stringify(body) })).json()
  }
  const { mobile, password } = owner
  const {
    content: { jwt, merchantId },
  } = await call('/login', { mobile, password, sn: 'wecom' })
  const register = () => call(`/customer/${merchantId}/customer`, { name: '新顾客', mobile: '13933334444', shopId: 11 }, jwt.access_token)
  await controls.loseNext({ path: `/customer/${merchantId}/customer` })
  await expect(register()).rejects.toThrow()
  expect(await register()).toMatchObject({ code: 'ADD_CUSTOMER_MOBILE_EXISTS' })
})

test('a port that is in use is refused, and nothing stays open', async () => {
  const port = Number(new URL(merchant.url).port)
  await expect(startMerchant({ port, size: 'small' })).rejects.toMatchObject({ code: 'EADDRINUSE', port })
})

test('WeCom sends a code only to the app', async () => {
  const wecom = new URL(merchant.wecomUrl).origin
  const ask = (back: string) =>
    fetch(`${wecom}/connect/oauth2/confirm?mobile=${owner.mobile}&redirect_uri=${encodeURIComponent(back)}`, { redirect: 'manual' })
  const granted = await ask(`${wecom}/#/pages/index/index?taskId=3`)
  expect(granted.headers.get('location')).toMatch(/\/\?code=[\w-]+&state=STATE#\/pages\/index\/index\?taskId=3$/)
  expect((await ask('https://example.com/')).status).toBe(400)
})
