import { beforeEach, expect, test, vi } from 'vitest'
import { getCookie } from '../cookies'
import type { RequestOptions } from '../request/client'
import { createStorage } from '../storage'
import type { WecomNeeds } from './context'
import { createSignIn } from './sign-in'

const db = createStorage()
const metadata = { setWxworkInfo: vi.fn(), saveNow: vi.fn() }
const role = (id: number, isBindWeUser: string) => ({ user: { id }, positionNo: 'FIRST', isBindWeUser })
const signedIn = { code: 'SUCCESS', content: { jwt: { access_token: 't', expires_in: 60 } } }

/** The server's answers by the last word of the path. */
function make(answers: Record<string, unknown>) {
  const asked: string[] = []
  const request = vi.fn(async ({ url, data }: RequestOptions) => {
    const name = url.split('/').at(-1)!
    asked.push(name + (data ? (data as { userId: number }).userId : ''))
    if (!answers[name]) throw new Error('no answer')
    return answers[name]
  })
  const session = { applyLoginResult: (reply: { code: string }) => reply.code === 'SUCCESS' }
  return { asked, ...createSignIn({ db, metadata, request, session } as unknown as WecomNeeds) }
}

beforeEach(() => localStorage.clear())

const roles = { code: 'SUCCESS', content: [role(1, 'N'), role(2, 'Y')] }
const unknown = { code: 'ACCOUNT_NOT_FOUND', content: null }

test('a code brings the WeCom user, her roles and a session', async () => {
  const { asked, loginWithWeComCode } = make({
    auth_user_info: { code: 'SUCCESS', content: { userid: 'lin' } },
    we_com_user_mapping: roles,
    wecom_login: signedIn,
  })
  expect(await loginWithWeComCode('c')).toMatchObject({ login: true })
  expect(asked).toEqual(['auth_user_info', 'we_com_user_mapping', 'wecom_login2'])
  expect(db.getItem('qyr_business_token')).toBe('t')
  expect(getCookie('wecomUserId')).toBe('lin')
})

test('roles that are gone are looked up again, once', async () => {
  const { asked, loginWithWeComUserId } = make({ we_com_user_mapping: roles, wecom_login: unknown })
  expect(await loginWithWeComUserId('lin')).toMatchObject({ login: false, message: '登录失败，不存在该用户' })
  expect(asked).toEqual(['we_com_user_mapping', 'wecom_login2', 'we_com_user_mapping', 'wecom_login2'])
})

test.each([
  [{}, ['we_com_user_mapping', 'wecom_login2']],
  [{ userId: 1 }, ['we_com_user_mapping', 'wecom_login1']],
  [{ notAutoLogin: true }, ['we_com_user_mapping']],
  [{ userId: 1, notAutoLogin: true }, ['we_com_user_mapping']],
  [{ userId: 9, notAutoLogin: true }, ['we_com_user_mapping', 'wecom_login2']],
])('with %o it asks for the right role', async (options, calls) => {
  const { asked, loginWithWeComUserId } = make({ we_com_user_mapping: roles, wecom_login: signedIn })
  await loginWithWeComUserId('lin', options)
  expect(asked).toEqual(calls)
})

test('every failure has its word', async () => {
  expect(await make({}).loginWithWeComCode('c')).toMatchObject({ code: 'FAIL', message: '获取员工信息错误' })
  expect(await make({ auth_user_info: { code: 'FAIL' } }).loginWithWeComCode('c'))
    .toMatchObject({ message: '获取员工信息失败' })
  expect(await make({ we_com_user_mapping: roles }).loginWithWeComUserId('lin'))
    .toMatchObject({ login: false, message: '登录失败，获取员工信息错误' })
})
