// @vitest-environment happy-dom
import { effectScope } from 'vue'
import { expect, onTestFinished, test, vi } from 'vitest'
import { createMessage } from '@/runtime/message'
import { provideStandIns } from '@/core/test-services'
import { createStorage } from '@/core/storage'
import { dialogs } from '@/runtime/dialogs'
import { useEditionSwitch } from './use-edition-switch'

test('ten taps lead to the international package, ten more back to the one in use before', async () => {
  onTestFinished(() => void delete navigator.appplugin)
  provideStandIns({ db: createStorage(), message: createMessage() })
  let appid = 'qyr_app_CRM_stg'
  const phone = {
    getAppInfo: (tell: (info: string) => void) => tell(JSON.stringify({ appid })),
    changeAppInfo: (info: { appid: string }, done: () => void) => void ((appid = info.appid), done()),
  }
  navigator.appplugin = phone as never

  const changed = vi.fn()
  for (const id of ['qyr_business_international', 'qyr_app_CRM_stg']) {
    const scope = effectScope()
    const { handleHiddenTap } = scope.run(() => useEditionSwitch(changed))!
    await Promise.resolve().then(() => undefined)
    for (let tap = 0; tap < 9; tap++) handleHiddenTap()
    expect(dialogs.toast?.title).toMatch(/^再点击1次/)
    handleHiddenTap()
    expect(appid).toBe(id)
    scope.stop()
  }
  expect(changed).toBeCalledTimes(2)
})
