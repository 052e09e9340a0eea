import { effectScope } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { onlyPermissions } from '@/core/metadata/test-permissions'
import { provideServices } from '@/core/services'
import { useWechatEntry } from './use-wechat-entry'

let ofShop: object[]
let ofHers: object[]
let userWxId: string | undefined
let opened: string[]
/** What of the addresses isn't answered. */
let failing: string

beforeEach(() => {
  opened = []
  failing = 'none'
  provideServices({
    message: { showLoading() {}, hideLoading() {}, showToast: ({ title }: { title: string }) => opened.push(title), error: (text: string) => opened.push(text) } as never,
    metadata: { getPermissions: () => onlyPermissions('chatOnWechat'), getUser: async () => ({ merchantId: 7 }), getMuser: () => ({}), setSystemConfig() {} } as never,
    router: { push: ({ name, params }: { name: string; params: { appId?: string } }) => opened.push(`${name} ${params.appId}`) } as never,
    request: (async ({ url, params }: { url: string; params?: { userWxId?: string } }) => {
      if (`${url} ${params?.userWxId ?? ''}`.includes(failing)) throw { message: '当前网络异常' }
      if (url.includes('system_config')) return { code: 'SUCCESS', content: { wechat: { includes: [7] } } }
      if (url.includes('shop_wechat')) return { code: 'SUCCESS', content: { shopWechats: params?.userWxId ? ofHers : ofShop } }
      return { code: 'SUCCESS', content: { id: 5, name: '林若曦', userWxId } }
    }) as never,
  })
})

const account = (appId: string, id = 1) => ({ id, appId, loginStatus: 'ONLINE' })

test.each<[string, object[], object[], string[], boolean]>([
  ['a shop without accounts signs one in', [], [], [], true],
  ['the one account that knows her opens her chat', [account('a')], [account('a')], ['wechatDetail a'], false],
  ['of two accounts one is chosen', [account('a')], [account('a'), account('b', 2)], [], true],
  ['an account that nobody can use', [account('a')], [account('a', 0)], ['操作失败'], false],
])('%s', async (_, shops, hers, pages, asks) => {
  ;[ofShop, ofHers, userWxId] = [shops, hers, 'wx']
  const scope = effectScope()
  const { start, picker, isPermitted } = scope.run(() => useWechatEntry(() => 3))!
  await expect.poll(() => isPermitted.value).toBe(true)
  await new Promise(resolve => setTimeout(resolve))
  await start('chat', { id: 5, name: '林若曦', shopId: 3 })
  expect([opened, picker.value.show]).toEqual([pages, asks])
  scope.stop()
})

test.each([
  ['the shop’s accounts', 'shop_wechat ', ['加载失败，请重试']],
  ['the accounts that know her', 'shop_wechat wx', ['当前网络异常']],
  ['her record', '/customer/', ['加载失败，请重试']],
])('nobody is asked to sign in or to link her when %s can’t be had', async (_, address, told) => {
  ;[ofShop, ofHers, userWxId, failing] = [[account('a')], [account('a')], 'wx', address]
  const scope = effectScope()
  const { start, picker, isPermitted } = scope.run(() => useWechatEntry(() => 3))!
  await expect.poll(() => isPermitted.value).toBe(true)
  await start('chat', { id: 5, name: '林若曦', shopId: 3 })
  expect([opened, picker.value.show]).toEqual([told, false])
  scope.stop()
})
