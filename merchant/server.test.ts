// @vitest-environment node
import { afterAll, expect, test } from 'vitest'
import { controlsAt } from './controls/remote'
import { startMerchant } from './server'

const merchant = await startMerchant({ port: 0 })
const controls = controlsAt(merchant.url)
const [, owner] = merchant.people
afterAll(() => merchant.close())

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
