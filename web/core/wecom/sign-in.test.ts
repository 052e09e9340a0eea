// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { getCookie } from '../cookies'
import { loginContent, startCore, type SentCall } from '../test-core'
import type { WecomLoginOptions } from './context'
import { createSignIn } from './sign-in'

const role = (id: number, isBindWeUser: string) => ({ user: { id }, positionNo: 'FIRST', isBindWeUser })
/**
 * The session content names employee 2 whichever role was requested, so tests of the chosen role
 * look at `asked`, not at the session.
 */
const signedIn = { code: 'SUCCESS', content: loginContent({ userId: 2 }) }

/**
 * Creates the sign-in with a server that answers by the last word of the path. Requests without an answer fail with status 500. `asked`
 * returns the last words of all requested paths.
 */
function make(answers: Record<string, object>) {
  const wordOf = ({ path }: SentCall) => path.split('/').at(-1)!
  const core = startCore(call => ({ status: answers[wordOf(call)] ? 200 : 500, body: answers[wordOf(call)] }))
  // Adds the employee id from the request body: "wecom_login2" is a sign-in as employee 2.
  // Requests without such an id keep the bare word.
  const asked = () => core.sent.map(call => wordOf(call) + (call.body?.userId ?? ''))
  return { ...core, asked, ...createSignIn(core) }
}

/**
 * The first entry has no `user`, so `requestRoles` drops it. That is why tests expect two stored
 * roles from three entries.
 */
const roles = { code: 'SUCCESS', content: [{ positionNo: 'FIRST' }, role(1, 'N'), role(2, 'Y')] }
/**
 * The one refusal that makes `loginWithWeComRole` load the roles again instead of failing at once.
 */
const unknown = { code: 'ACCOUNT_NOT_FOUND', content: null }

test('a code brings the WeCom user, their roles and a session', async () => {
  const { asked, loginWithWeComCode, db, metadata } = make({
    auth_user_info: { code: 'SUCCESS', content: { userid: 'lin' } },
    we_com_user_mapping: roles,
    wecom_login: signedIn,
  })
  expect(await loginWithWeComCode('c')).toMatchObject({ login: true })
  expect(asked()).toEqual(['auth_user_info', 'we_com_user_mapping', 'wecom_login2'])
  expect([db.getItem('qyr_business_token'), metadata.getMuser().id, getCookie('wecomUserId')]).toEqual(['new', 2, 'lin'])
  expect(JSON.parse(db.getItem('qyr_business_userPickerList') as string)).toMatchObject({ weComUserId: 'lin', val: [{}, {}] })
})

test('the roles to change to are loaded without a sign-in, and stay if that fails', async () => {
  const { asked, loadRoles, db } = make({ we_com_user_mapping: roles })
  await loadRoles('lin')
  const stored = db.getItem('qyr_business_userPickerList') as string
  expect(JSON.parse(stored).val).toMatchObject([{ userId: 1 }, { userId: 2 }])
  expect(asked()).toEqual(['we_com_user_mapping'])
  // Any code but SUCCESS makes `loadRoles` return before it reaches `storeRoles`, so the list put
  // in beforehand must stay the same, character for character.
  const refused = make({ we_com_user_mapping: { code: 'FAIL', content: null } })
  refused.db.setItem('qyr_business_userPickerList', stored)
  await refused.loadRoles('lin')
  expect(refused.db.getItem('qyr_business_userPickerList')).toBe(stored)
})

test('roles that are gone are looked up again, once', async () => {
  const { asked, loginWithWeComUserId } = make({ we_com_user_mapping: roles, wecom_login: unknown })
  expect(await loginWithWeComUserId('lin')).toMatchObject({ login: false, message: '登录失败，不存在该用户' })
  // The first refusal sets `hasRetried` and starts again from the roles; the second finds it set
  // and gives up. Without that flag, the two functions would call each other for as long as the
  // server refuses.
  expect(asked()).toEqual(['we_com_user_mapping', 'wecom_login2', 'we_com_user_mapping', 'wecom_login2'])
})

// Without `userId`, `chooseWecomRole` picks the role. With 1, no `positionNo` is given, so no
// position matches and the employee's last role is taken. With 9, no role is left and the sign-in
// ends before `wecom_login` is requested.
test.each<[WecomLoginOptions, string[]]>([
  [{}, ['we_com_user_mapping', 'wecom_login2']],
  [{ userId: 1 }, ['we_com_user_mapping', 'wecom_login1']],
  // If the user doesn't have the requested role, nobody is signed in.
  [{ userId: 9 }, ['we_com_user_mapping']],
])('with %o it signs in as the right role', async (options, calls) => {
  const { asked, loginWithWeComUserId } = make({ we_com_user_mapping: roles, wecom_login: signedIn })
  await loginWithWeComUserId('lin', options)
  expect(asked()).toEqual(calls)
})

test('every failure has its word, and says whether another try may help', async () => {
  // No answer means status 500, which `sendRequest` turns into `undefined`. Without a reply,
  // `isRefused` is false; the FAIL reply of the next case is a refusal by the server, so it is
  // true.
  expect(await make({}).loginWithWeComCode('c')).toMatchObject({ message: '获取员工信息错误', isRefused: false })
  expect(await make({ auth_user_info: { code: 'FAIL' } }).loginWithWeComCode('c')).toMatchObject({
    message: '获取员工信息失败',
    isRefused: true,
  })
  // Here the roles load and only `wecom_login` fails, so the message is that of the last step.
  expect(await make({ we_com_user_mapping: roles }).loginWithWeComUserId('lin')).toMatchObject({
    login: false,
    message: '登录失败，获取员工信息错误',
    isRefused: false,
  })
})
