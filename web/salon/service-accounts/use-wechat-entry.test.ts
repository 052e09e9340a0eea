import { effectScope } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { onlyPermissions } from '@/core/metadata/test-permissions'
import { provideStandIns } from '@/core/test-services'
import { useWechatEntry } from './use-wechat-entry'

let ofShop: object[]
let customerAccounts: object[]
let userWxId: string | undefined
let opened: string[]
/** Requests whose address contains this text fail. */
let failing: string

beforeEach(() => {
  opened = []
  failing = 'none'
  provideStandIns({
    message: {
      showLoading() {},
      hideLoading() {},
      showToast: ({ title }: { title: string }) => opened.push(title),
      error: (text: string) => opened.push(text),
    },
    metadata: {
      getPermissions: () => onlyPermissions('chatOnWechat'),
      getUser: async () => ({ merchantId: 7 }),
      getMuser: () => ({}),
    },
    router: { push: async ({ name, params }) => !!opened.push(`${name} ${(params as { appId?: string }).appId}`) },
    request: async ({ url, params }: { url: string; params?: { userWxId?: string } }) => {
      if (`${url} ${params?.userWxId ?? ''}`.includes(failing)) throw { message: '当前网络异常' }
      if (url.includes('system_config')) return { code: 'SUCCESS', content: { wechat: { includes: [7] } } }
      if (url.includes('shop_wechat')) return { code: 'SUCCESS', content: { shopWechats: params?.userWxId ? customerAccounts : ofShop } }
      return { code: 'SUCCESS', content: { id: 5, name: '林若曦', userWxId } }
    },
  })
})

const account = (appId: string, id = 1) => ({ id, appId, loginStatus: 'ONLINE' })

test.each<[string, object[], object[], string[], boolean]>([
  ['a shop without accounts signs one in', [], [], [], true],
  ['the only account with the customer as a friend opens the chat', [account('a')], [account('a')], ['wechatDetail a'], false],
  ['the user chooses one of two accounts', [account('a')], [account('a'), account('b', 2)], [], true],
  ['an unusable account', [account('a')], [account('a', 0)], ['操作失败'], false],
])('%s', async (_, shops, ofCustomer, pages, asks) => {
  ;[ofShop, customerAccounts, userWxId] = [shops, ofCustomer, 'wx']
  const scope = effectScope()
  const { start, picker } = scope.run(() => useWechatEntry(() => 3))!
  await start('chat', { id: 5, name: '林若曦', shopId: 3 })
  expect([opened, picker.value.show]).toEqual([pages, asks])
  scope.stop()
})

test.each([
  ['the shop’s accounts', 'shop_wechat ', ['加载失败，请重试']],
  ['the accounts with the customer as a friend', 'shop_wechat wx', ['当前网络异常']],
  ['the customer', '/customer/', ['加载失败，请重试']],
])('a failed request for %s leads neither to a sign-in nor to linking', async (_, address, shown) => {
  ;[ofShop, customerAccounts, userWxId, failing] = [[account('a')], [account('a')], 'wx', address]
  const scope = effectScope()
  const { start, picker } = scope.run(() => useWechatEntry(() => 3))!
  await start('chat', { id: 5, name: '林若曦', shopId: 3 })
  expect([opened, picker.value.show]).toEqual([shown, false])
  scope.stop()
})
