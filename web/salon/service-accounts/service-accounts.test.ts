// @vitest-environment happy-dom
import { createApp, nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { onlyPermissions } from '@/core/metadata/test-permissions'
import { provideStandIns } from '@/core/test-services'
import { useQrSignIn } from './use-qr-sign-in'
import { canChatWithCustomers, useShopWechat } from './use-shop-wechat'
import { useWechatPicker } from './use-wechat-picker'

type Answer = object | Promise<object> | undefined

/** The server's responses, by the last part of the request's address. Requests without a response fail. */
let answers: Record<string, (data: any) => Answer>
let sent: string[]
const toasts: string[] = []
const success = (content: unknown) => ({ code: 'SUCCESS', content })
const settle = () => vi.advanceTimersByTimeAsync(0)

beforeEach(() => {
  vi.useFakeTimers()
  sent = []
  toasts.length = 0
  const say = (text: string) => void toasts.push(text)
  provideStandIns({
    message: {
      showLoading() {},
      hideLoading() {},
      error: say,
      showToast: ({ title }: { title: string }) => say(title),
    },
    metadata: { getPermissions: () => onlyPermissions('chatOnWechat'), getUser: async () => ({ merchantId: 7 }) },
    request: async ({ url, data, params }: { url: string; data?: object; params?: object }) => {
      const name = url.split('/').pop()!
      sent.push(name)
      const answer = await answers[name]?.(data ?? params)
      if (!answer) throw { message: '当前网络异常' }
      return answer
    },
  })
})
afterEach(() => vi.useRealTimers())

function mount<State>(setup: () => State) {
  let state!: State
  const app = createApp({ setup: () => ((state = setup()), () => null) })
  app.mount(document.createElement('div'))
  return { ...state, leave: () => app.unmount() }
}

function signIn(more: typeof answers, isForInbox = () => false) {
  let codes = 0
  answers = {
    current_region: () => success('浙江省'),
    proxy_cities: () => success(['上海-上海', '浙江-杭州', '浙江-宁波']),
    proxy_mapping: ({ proxyCity }) => success([{ proxy_number: `gate of ${proxyCity}` }]),
    wechat_qr: () => success({ qrData: 'data:,', uuid: `code ${++codes}` }),
    check_login: () => success({ loginStatus: 'LOGIN_ING' }),
    ...more,
  }
  const events: string[] = []
  const options = { shopId: () => 3, onSignedIn: () => events.push('signed in'), onClosed: () => events.push('closed'), isForInbox }
  return { ...mount(() => useQrSignIn(options)), events }
}
const count = (name: string) => sent.filter(each => each === name).length
const tick = () => vi.advanceTimersByTimeAsync(3000)

test('requests a code through the proxy of the region, and signs in', async () => {
  const gates: string[] = []
  let status = 0
  const { start, chooseCity, isOpen, events } = signIn({
    wechat_qr: ({ regionId }) => (gates.push(regionId), success({ qrData: 'data:,', uuid: 'u' })),
    check_login: () => success({ loginStatus: 'LOGIN_ING', status, loginInfo: { wxid: status ? 'wx' : '' } }),
  })
  await start({ wechatId: 'wx', loginRegionId: 'the last gate' })
  await start({})
  await chooseCity('宁波')
  expect(gates).toEqual(['the last gate', 'gate of 浙江-杭州', 'gate of 浙江-宁波'])
  await tick()
  expect([isOpen.value, events]).toEqual([true, []])
  status = 2
  await tick()
  await tick()
  expect([isOpen.value, events, count('check_login')]).toEqual([false, ['signed in'], 2])
})

test('shows no error about a region if the user has chosen another one meanwhile', async () => {
  let failFirst!: (reason: object) => void
  const { start, chooseCity } = signIn({
    proxy_mapping: ({ proxyCity }) =>
      proxyCity === '浙江-宁波' ? new Promise((_, reject) => (failFirst = reject)) : success([{ proxy_number: '1' }]),
  })
  await start({})
  const first = chooseCity('宁波')
  await chooseCity('杭州')
  failFirst({ message: '当前网络异常' })
  await first
  expect([toasts, count('wechat_qr')]).toEqual([[], 2])
})

test('ignores late responses about an earlier code', async () => {
  const waiting: ((answer: object) => void)[] = []
  const { start, events, leave } = signIn({ check_login: () => new Promise(resolve => waiting.push(resolve)) })
  await start({})
  await tick()
  await tick()
  waiting[1]!(success({ status: 2, loginInfo: { wxid: 'wx' } }))
  await settle()
  waiting[0]!({ code: 'WECHAT_LOGIN_REQR', content: null })
  await settle()
  expect([events, count('wechat_qr')]).toEqual([['signed in'], 1])
  await start({})
  leave()
  await tick()
  expect(count('check_login')).toBe(2)
})

test.each<[string, typeof answers]>([
  ['nobody scans the codes', { check_login: () => success({ loginStatus: 'TIMEOUT' }) }],
  ['the gateway is down', { wechat_qr: () => success({ ret: 500 }) }],
])('stops requesting new codes when %s', async (_, more) => {
  const { start, isOpen, qrFailed, retry } = signIn(more)
  await start({})
  for (let polls = 0; polls < 9; polls++) await tick()
  expect([count('wechat_qr'), isOpen.value, qrFailed.value]).toEqual([4, true, true])
  await retry()
  expect(count('wechat_qr')).toBeGreaterThan(4)
  await start({ wechatId: 'wx', loginRegionId: 'the last gate' })
  const before = count('wechat_qr')
  await retry()
  expect(count('wechat_qr')).toBeGreaterThan(before)
})

test('shows the reason if the server refuses to create a code', async () => {
  const { start, showsQr, qrFailed } = signIn({ wechat_qr: () => ({ code: 'REFUSED', message: '登录通道已满' }) })
  await start({})
  expect([showsQr.value, qrFailed.value, toasts]).toEqual([true, true, ['登录通道已满']])
})

test('the inbox polls less often for a new account, and marks renewed codes', async () => {
  const asked: object[] = []
  const { start } = signIn(
    {
      wechat_qr: body => (asked.push(body), success({ qrData: 'data:,', uuid: 'u', captchCode: 'c' })),
      check_login: body => (asked.push(body), success({ loginStatus: 'TIMEOUT' })),
    },
    () => true,
  )
  await start({})
  await vi.advanceTimersByTimeAsync(4999)
  expect(asked).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1)
  expect(asked[1]).toMatchObject({ uuid: 'u', captchCode: 'c' })
  expect(asked[2]).toMatchObject({ isReQr: 'Y' })
})

test('closes if there is no response, and shows once that a computer is needed', async () => {
  const failing = signIn({ wechat_qr: () => undefined, proxy_cities: () => undefined })
  await failing.start({})
  expect([failing.isOpen.value, failing.events, toasts]).toEqual([false, ['closed'], ['获取地区列表失败', '当前网络异常']])
  const { start, isOpen } = signIn({ check_login: () => success({ status: 1, checkLoginUrl: 'https://x' }) })
  await start({})
  await tick()
  await tick()
  expect([isOpen.value, toasts.at(-1), toasts.length]).toEqual([false, '登录失败,请前往PC端验证登录', 3])
})

const account = (id: number, loginStatus = 'OFFLINE') => ({ id, loginStatus, nickName: `号${id}`, wechatId: 'w', appId: `a${id}` })

test('ignores the accounts of the previous shop, even if they arrive last', async () => {
  const waiting: Record<number, (answer: object) => void> = {}
  answers = {
    system_config: () => success({ wechat: { includes: [7] } }),
    shop_wechat: ({ shopId }) => new Promise(resolve => (waiting[shopId] = resolve)),
  }
  let shop = 1
  const state = mount(() => useShopWechat({ shopId: () => shop }))
  expect(canChatWithCustomers()).toBe(false)
  void state.loadWechat()
  void state.loadWechat()
  await settle()
  const four = [1, 2, 3, 4].map(id => account(id, id % 2 ? '' : 'ONLINE'))
  waiting[1]!(success({ wechatStatus: 'NORMAL', shopWechats: four }))
  await settle()
  expect(state.wechatList.value.map(({ id }) => id)).toEqual([2, 4, 1, 3])
  expect([state.currentShopWechatId.value, state.wechatName.value, canChatWithCustomers(), sent]).toEqual([
    2,
    '号2',
    true,
    ['system_config', 'shop_wechat'],
  ])

  void state.loadWechatList()
  shop = 5
  void state.loadWechatList()
  expect([state.wechatList.value, state.currentShopWechatId.value]).toEqual([[], 0])
  await settle()
  waiting[5]!(success({ shopWechats: [] }))
  waiting[1]!(success({ shopWechats: [account(1)] }))
  await settle()
  expect([state.wxStatus.value, state.wechatList.value]).toEqual(['notLogin', []])

  // On the next page, the request for the configuration fails.
  answers = {}
  await mount(() => useShopWechat({ shopId: () => shop })).loadWechat()
  expect(canChatWithCustomers()).toBe(true)
})

test('the picker opens unless exactly one account is online', async () => {
  const chosen: number[] = []
  const picker = useWechatPicker({ onSelectOnlineWechat: ({ id }) => chosen.push(id) })
  const asks = (...statuses: string[]) => {
    picker.updateWechatList(statuses.map((status, id) => account(id, status)))
    return picker.isShowWechatPicker.value
  }
  expect([asks('', 'ONLINE', ''), asks('ONLINE', 'ONLINE'), asks(''), asks()]).toEqual([false, true, true, false])
  expect(asks('', '') && picker.getUniNormalWechat()).toBeUndefined()
  picker.picker.value.onChoose(picker.wechatList.value[0]!)
  expect([picker.isShowWechatPicker.value, toasts, chosen]).toEqual([true, ['该微信号未在线，请重新登录'], []])
  picker.wechatList.value = [account(0), account(1, 'ONLINE')]
  picker.picker.value.onChoose(picker.wechatList.value[1]!)
  await nextTick()
  expect([picker.isShowWechatPicker.value, chosen]).toEqual([false, [1]])
})
