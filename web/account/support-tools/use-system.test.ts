// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMessage } from '@/runtime/message'
import { provideStandIns } from '@/core/test-services'
import { createStorage } from '@/core/storage'
import { dialogs } from '@/runtime/dialogs'
import { useSystem } from './use-system'

const db = createStorage()
const replaceAll = vi.fn(() => new Promise<boolean>(() => {}))
const setEnvFunc = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  provideStandIns({
    db,
    message: createMessage(),
    environment: { getEnvFunc: () => 3, setEnvFunc },
    session: { clearUser() {} },
    router: { replaceAll },
  })
})
afterEach(() => {
  vi.useRealTimers()
  delete navigator.appplugin
})

test('a package is reported as set only when the phone has taken it', async () => {
  const { current, draft, changeAppid, switchEnvironment } = useSystem()
  draft.value.appid = 'qyr_app_CRM_test'
  await changeAppid()
  expect(dialogs.toast?.title).toBe('设置失败')

  const changeAppInfo = vi.fn(({ appid }, done, refuse) => (appid ? done() : refuse()))
  navigator.appplugin = { changeAppInfo } as never
  draft.value.appid = ''
  await changeAppid()
  expect(dialogs.toast?.title).toBe('设置失败')
  draft.value.appid = 'qyr_app_CRM_test'
  await changeAppid()
  expect(dialogs.toast?.title).toBe('设置成功，请杀掉App更新')
  changeAppInfo.mockImplementationOnce((_, __, refuse) => refuse())
  await switchEnvironment('stg', 'APP')
  expect([dialogs.toast?.title, current.value.key]).toEqual(['staging设置失败', 'test'])
  await switchEnvironment('prestg', 'APP')
  expect(changeAppInfo.mock.lastCall![0]).toEqual({ appid: 'qyr_business_prestg' })
  expect(dialogs.toast?.title).toBe('测试设置成功,即将重启')
})

test('a browser changes its environment, forgets everything else, and asks who is there', async () => {
  const { current, switchEnvironment } = useSystem()
  expect(current.value.key).toBe('test')
  db.setItem('qyr_business_token', 'old')
  await switchEnvironment('stg', 'CRM')
  expect([setEnvFunc.mock.lastCall, Object.keys(localStorage)]).toEqual([[1], ['qyr_bmp_env']])
  vi.advanceTimersByTime(2000)
  expect(replaceAll).toHaveBeenCalledWith({ name: 'login' })
})
