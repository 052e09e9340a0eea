// @vitest-environment happy-dom
import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createMessage } from '@/runtime/message'
import type { AccountMerchant } from '@/core/records/sign-in'
import type { SignedInUser } from '@/core/records/staff'
import { provideServices, type Services } from '@/core/services'
import { createLastChoice } from '@/core/session/last-choice'
import { createStorage } from '@/core/storage'
import { dialogs, openModals } from '@/runtime/dialogs'
import { useSignIn } from './use-sign-in'

/**
 * Eleven digits, so typing it starts the look-up at once, with no typing pause to wait out.
 */
const mobile = '13800138000'
const db = createStorage()
/**
 * What `metadata.getMerchantId` answers. While it is 0, the page keeps the last sign-in as it was
 * stored.
 */
let merchantId = 0
const position = (positionNo: 'FIRST' | 'SECOND', name: string) => ({ positionNo, name, no: name, departmentNo: 'D1' })
const merchant = (users: AccountMerchant['users'], merchantId = 1): AccountMerchant => ({
  merchantId,
  merchantName: `商户${merchantId}`,
  users,
})

/** Returns the server's reply to the lookup of a mobile number. Replaced by the tests. */
let lookUp: (url: string) => unknown
/** The server's replies to the sign-ins, in order. */
let answers: object[]
let user: SignedInUser
const sent = vi.fn()
const opened = vi.fn()
const openReset = vi.fn()
/**
 * `beforeEach` resets only `init`, so a test that depends on `version` or `versionMap` has to set
 * them itself.
 */
const theme = { name: 'Quorvia', version: 'qyr', versionMap: 'qyr', requestVersion: '', logo: '', init: vi.fn() }

const signedIn = { code: 'SUCCESS', content: { id: 70 } }
const needsChoice = (...content: AccountMerchant[]) => ({ code: 'ACCOUNT_NEED_CHOOSE_MERCHANT', content })

/**
 * Stands in for the component: the composables register their clean-up here, and `afterEach` runs
 * it.
 */
let scope = effectScope()

/**
 * Fills in everything but the number, so that `onSubmit` gets past the agreement and password
 * checks. The last sign-in is read during this call, so a test has to store it, and set
 * `merchantId`, beforehand.
 */
function openPage() {
  const page = scope.run(() => useSignIn(openReset))!
  page.hasAgreed.value = true
  page.password.value = 'secret'
  return page
}

/**
 * Typing triggers the look-up synchronously, and settling lets its reply arrive. A number of 7 to
 * 10 digits is still waiting for its typing pause when this returns.
 */
async function openWith(typed: string) {
  const page = openPage()
  page.userNameNo.value = typed
  await settle()
  return page
}

/**
 * Lets pending promises go on without moving the clock, so the typing pause and the agreement
 * delay don't run out.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)
const toast = () => dialogs.toast?.title
const lastChoice = () => JSON.parse(db.getItem('last_login_info') as string)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  merchantId = 0
  scope = effectScope()
  lookUp = () => ({ code: 'SUCCESS' })
  answers = []
  user = { id: 9, merchantId: 1, managerRole: 'SHOP' }
  sent.mockReset()
  opened.mockReset()
  theme.init.mockReset()
  provideServices({
    db,
    theme,
    message: createMessage(),
    monitor: { sendAppError: vi.fn() },
    // The closure reads `lookUp` at each request, so a test can replace it after the services are
    // provided. A promise that it returns is awaited.
    request: async ({ url }: { url: string }) => lookUp(url),
    session: {
      lastChoice: createLastChoice(db),
      clearUser: () => db.clearUser(),
      // Records just the fields that identify merchant and role. The password and the device are
      // left out, and so is the position, which arrives as a second argument.
      async loginWithMobile({ mobile, merchantId, shopId, userId }: Record<string, unknown>) {
        sent({ mobile, merchantId, shopId, userId })
        // Each attempt uses up one reply. A test has to supply as many as it expects attempts,
        // because an empty list gives `undefined` instead of a reply.
        return answers.shift()
      },
      loadAccountUsers: async () => ({}),
    },
    metadata: { getMerchantId: () => merchantId, getUser: async () => user, getMuser: () => user, get: async () => ({}) },
    socket: { close: async () => undefined, initWebSocket: vi.fn() },
    environment: { getPushToken: async () => 'phone' },
    router: { replaceAll: opened },
    wecom: { isQYWX: false },
  } as unknown as Services)
})

afterEach(() => {
  // Has to come before the real timers return: the clean-up clears timers that were created on the
  // fake clock.
  scope.stop()
  vi.useRealTimers()
})

test('a mobile of eleven digits is looked up at once, a shorter one after a pause, and late answers are dropped', async () => {
  // Keeps the `resolve` of each request under its address, so that the test can answer in any
  // order.
  const answered: Record<string, (reply: object) => void> = {}
  const asked = vi.fn((url: string) => new Promise(resolve => (answered[url] = resolve)))
  lookUp = asked
  const { userNameNo, mark } = openPage()

  userNameNo.value = '138001380'
  // One millisecond short of the pause of 2000; the next step completes it.
  await vi.advanceTimersByTimeAsync(1999)
  expect(asked).not.toBeCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(asked).toBeCalledWith('/account/138001380')

  // Checked without settling in between, because the watcher is synchronous and eleven digits need
  // no pause.
  userNameNo.value = mobile
  expect(asked).toBeCalledTimes(2)
  // The newer request is answered first. If the older answer still counted, it would mark the
  // number as rejected and show a message.
  answered[`/account/${mobile}`]!({ code: 'SUCCESS' })
  answered['/account/138001380']!({ code: 'ACCOUNT_NOT_FOUND' })
  await settle()
  expect(mark.value).toBe('verified')
  expect(toast()).toBeUndefined()
})

// Six digits are one too few. The second number has the full length, so its look-up starts, but
// the letter gets it rejected before a request is made. The third is verified, which leaves the
// empty password as the only mistake.
test.each([
  ['138001', 'secret', '手机号码不正确'],
  ['1380013800a', 'secret', '手机号码不正确'],
  [mobile, '', '密码不能为空'],
])('%s with the password "%s" is not sent: %s', async (typed, typedPassword, words) => {
  const { password, onSubmit } = await openWith(typed)
  password.value = typedPassword
  await onSubmit()
  expect(toast()).toBe(words)
  expect(sent).not.toBeCalled()
})

// With seven digits the look-up is still waiting for the pause, so submitting starts it. With
// eleven it is already under way, and submitting waits for that same one.
test.each([
  ['1380013', 'SUCCESS', 1],
  [mobile, 'SUCCESS', 1],
  [mobile, 'ACCOUNT_NOT_FOUND', 0],
])('submitting %s before the look-up has finished waits for its answer %s', async (typed, code, count) => {
  let answer: (reply: object) => void
  lookUp = () => new Promise(resolve => (answer = resolve))
  answers = [signedIn]
  const { onSubmit } = await openWith(typed)
  const submitted = onSubmit()
  await settle()
  expect(sent).not.toBeCalled()
  answer!({ code })
  await submitted
  expect(sent).toBeCalledTimes(count)
  if (!count) expect(toast()).toBe('账号不存在，请检查输入')
})

test('without an answer to the look-up the sign-in is sent all the same', async () => {
  // A failed look-up says nothing about the account, so the number becomes "unavailable" rather
  // than "rejected", and the sign-in's own reply decides.
  lookUp = () => Promise.reject({ message: '当前网络异常' })
  answers = [{ code: 'FAIL', message: '密码错误' }]
  const { mark, onSubmit, loadingFlag } = await openWith(mobile)
  expect(mark.value).toBe('unavailable')
  await onSubmit()
  expect(toast()).toBe('密码错误')
  expect(loadingFlag.value).toBe(false)
})

test('the agreements are asked about first, and accepted they let the sign-in go on', async () => {
  answers = [signedIn]
  const { hasAgreed, onSubmit } = await openWith(mobile)
  hasAgreed.value = false
  // Not awaited, since it doesn't finish until the dialog is answered in the next step.
  void onSubmit()
  openModals()[0]!.answer(true)
  // The delay between accepting and sending. The form is then submitted by the timer, not by a
  // second tap.
  await vi.advanceTimersByTimeAsync(1000)
  expect(hasAgreed.value).toBe(true)
  expect(opened).toBeCalledWith({ name: 'dashboard' })
})

test('a locked account reads when it opens again', async () => {
  // 3725 seconds are 3600 + 2 × 60 + 5: one hour, two minutes and five seconds.
  answers = [{ code: 'ACCOUNT_LOCKED_COUNTING', content: { unlockLeftSecond: 3725 } }]
  const { onSubmit } = await openWith(mobile)
  await onSubmit()
  expect(toast()).toBe('账户已锁定，1 小时 2 分钟 5 秒 后解锁')
})

test('two merchants and several roles: both are chosen, and the choice is remembered', async () => {
  // Three users make four rows, because the first holds two positions. Sorted by shop id they run
  // 0 (none, head office), 7, 12, 12, and the two positions of shop 12 keep their order.
  const users = [
    { userId: 5, userName: '李静', shopId: 12, shopName: '滨江店', userLevels: [position('FIRST', '顾问'), position('SECOND', '美容师')] },
    { userId: 6, userName: '李静' },
    { userId: 7, userName: '李静', shopId: 7, shopName: '西湖店' },
  ]
  answers = [needsChoice(merchant([], 1), merchant(users, 2)), signedIn]
  const { picker, onSubmit, selectUser } = await openWith(mobile)
  void onSubmit()
  await settle()
  expect(picker.question).toMatchObject({ title: '请选择商户', rows: [{ text: '商户1' }, { text: '商户2' }] })
  picker.choose(1)
  await settle()
  expect(picker.question.rows).toEqual([
    { group: '总部', text: '管理员 李静' },
    { group: '西湖店', text: '管理员 李静' },
    { group: '滨江店', text: '顾问 李静' },
    { group: '滨江店', text: '美容师 李静' },
  ])
  // Comes within 300 milliseconds of the choice of merchant, so it has to be ignored.
  picker.choose(1)
  await settle()
  expect(picker.question.isOpen, 'a double tap on the merchant has chosen a role').toBe(true)
  // Only the next reading of the clock is moved ahead, which is the one that `choose` compares
  // with the previous tap.
  vi.spyOn(performance, 'now').mockReturnValueOnce(performance.now() + 1000)
  picker.choose(3)
  await settle()
  expect(sent).lastCalledWith({ mobile, merchantId: 2, shopId: 12, userId: 5 })
  expect(selectUser.value.merchantName).toBe('商户2')
  // Rows 2 and 3 share shop and user, so only the stored position shows that the last row was
  // taken.
  expect(lastChoice()).toMatchObject({ mobile, merchantId: 2, shopId: 12, userId: 5, positionNo: 'SECOND' })
  expect(opened).toBeCalled()
})

test('the only role is taken without a question; refused as well, it is not sent for ever', async () => {
  const only = needsChoice(merchant([{ userId: 5, userName: '李静', shopId: 12 }]))
  // More replies than needed, so that a further attempt would be recorded in `sent` instead of
  // failing for lack of a reply.
  answers = [only, only, only, only]
  const { picker, onSubmit } = await openWith(mobile)
  await onSubmit()
  expect(picker.question.isOpen).toBe(false)
  expect(sent.mock.calls.map(([body]) => body.userId)).toEqual([undefined, 5])
})

// The first reply sets a choice with a merchant but no user. The second leads to the same choice
// again, which counts as refused and ends the loop.
test('a merchant without roles is asked for once more, then it is over', async () => {
  answers = Array(5).fill(needsChoice(merchant([])))
  const { onSubmit, loadingFlag } = await openWith(mobile)
  await onSubmit()
  expect(sent).toBeCalledTimes(2)
  expect(loadingFlag.value).toBe(false)
})

test('the last role is tried first; when the server refuses it, there is a choice', async () => {
  const last = { mobile, merchantId: 1, merchantName: '商户1', shopId: 12, userId: 5 }
  db.setItem('last_login_info', JSON.stringify(last))
  // Replaced by a bare mock to prove that the number filled in from the last sign-in counts as
  // verified without a request.
  lookUp = vi.fn()
  answers = [
    needsChoice(
      merchant([
        { userId: 6, userName: '李静' },
        { userId: 7, userName: '李静', shopId: 7 },
      ]),
    ),
  ]
  const { userNameNo, picker, onSubmit } = openPage()
  expect(userNameNo.value).toBe(mobile)
  void onSubmit()
  await settle()
  expect(lookUp).not.toBeCalled()
  expect(sent).toBeCalledWith({ mobile, merchantId: 1, shopId: 12, userId: 5 })
  expect(picker.question.isOpen).toBe(true)

  // Closed by the back key, it leaves a form that still works.
  picker.dismiss()
  answers = [signedIn]
  // Lets the first attempt end and clear `loadingFlag`; until then `onSubmit` would return without
  // doing anything.
  await settle()
  await onSubmit()
  expect(opened).toBeCalled()
})

test('without a push service, the phone is identified by its own id; if that fails too, only this attempt ends', async () => {
  provideServices({ environment: { getPushToken: () => Promise.reject(new Error()) } } as unknown as Services)
  const { onSubmit, loadingFlag } = await openWith(mobile)
  await onSubmit()
  expect(toast()).toBe('无法读取设备信息，请重试')
  expect(loadingFlag.value).toBe(false)

  window.device = { uuid: 'phone-1' }
  // `window` is shared by the tests in this file, so the id must not stay behind.
  onTestFinished(() => void delete window.device)
  answers = [signedIn]
  await onSubmit()
  expect(opened).toBeCalled()
})

test('an address that names another merchant leads there, not back to the last role', async () => {
  db.setItem('last_login_info', JSON.stringify({ mobile, merchantId: 1, userId: 5 }))
  merchantId = 2
  const users = [{ userId: 8, userName: '李静' }]
  answers = [needsChoice(merchant([{ userId: 5, userName: '李静' }], 1), merchant(users, 2)), signedIn]
  const { userNameNo, onSubmit } = openPage()
  expect(userNameNo.value).toBe(mobile)
  await onSubmit()
  // The first attempt names no merchant, since one is sent only along with a user. The reply then
  // leads to merchant 2 without a question, and its only role is taken.
  expect(sent.mock.calls.map(([body]) => [body.merchantId, body.userId])).toEqual([
    [undefined, undefined],
    [2, 8],
  ])
})

// The last column holds the arguments of the first call of `theme.init`; `undefined` means that it
// wasn't called. A row without `managerRole` keeps "SHOP" from `beforeEach`.
test.each([
  ['a beautician', { managerRole: 'SECOND' }, { version: 'qyr', versionMap: 'vlm' }, [{ themeVersion: 'qyr' }, true]],
  ['a beautician who has it', { managerRole: 'SECOND' }, { version: 'qyr', versionMap: 'qyr' }, undefined],
  ['head office', { managerRole: 'MERCHANT' }, { version: 'qyr', versionMap: 'qyr' }, [{ themeVersion: 'velumira' }]],
  ['maternity care', { versionTheme: 'MATERNITY' }, { version: 'dorw', versionMap: 'dorw' }, [{ themeVersion: 'qyrycb' }]],
  ['a partner', { managerRole: 'SHOP' }, { version: 'dorw', versionMap: 'dorw' }, undefined],
])('the edition after sign-in: %s', async (_, person, edition, chosen) => {
  Object.assign(user, person)
  // Changed in place, because the services already hold this very object.
  Object.assign(theme, edition)
  answers = [signedIn]
  await (await openWith(mobile)).onSubmit()
  expect(theme.init.mock.calls[0]).toEqual(chosen)
})
