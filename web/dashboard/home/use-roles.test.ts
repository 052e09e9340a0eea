// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import type { SignedInUser } from '@/core/records/staff'
import { provideStandIns } from '@/core/test-services'
import { dialogs } from '@/runtime/dialogs'
import { createMessage } from '@/runtime/message'
import { useRoles } from './use-roles'

const loginWithWeComUserId = vi.fn()
const replaceAll = vi.fn()

test.each([
  ["the app's files can't be loaded", () => Promise.reject(new TypeError('Failed to fetch')), /请求失败/],
  ['there is no response', () => Promise.resolve({ code: 'FAIL', message: '登录失败' }), /登录失败/],
  ['the role was deleted', () => Promise.resolve({ code: 'FAIL', message: '登录失败', isRefused: true }), /未找到该角色/],
])('in WeCom, the user sees why the role stays the same if %s', async (_, result, text) => {
  provideStandIns({
    db: { getItem: () => null },
    message: createMessage(),
    router: { replaceAll },
    session: { wecomUserId: () => 'lin' },
    theme: { name: 'Quorvia' },
    wecom: { isQYWX: true, loginWithWeComUserId: loginWithWeComUserId.mockImplementationOnce(result) },
  })
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  await useRoles(ref<SignedInUser>({ id: 1 })).switchRole({ userId: 2, positionNo: 'FIRST' } as never)
  expect([dialogs.loading, replaceAll.mock.calls]).toEqual([undefined, []])
  expect(dialogs.toast?.title).toMatch(text)
})
