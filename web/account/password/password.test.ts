import { effectScope } from 'vue'
import { expect, onTestFinished, test, vi } from 'vitest'
import { createMessage } from '@/runtime/message'
import { provideStandIns } from '@/core/test-services'
import { dialogs } from '@/runtime/dialogs'
import { isStrongEnough } from './reset'
import { useSmsCode } from './use-sms-code'

test.each([
  ['abcd1234', true],
  ['1234-678', true],
  ['12345678', false],
  ['abcdefgh', false],
  ['!!!!????', false],
  ['abc12', false],
  ['abcdefgh123456789', false],
])('the password %s will do: %s', (password, will) => expect(isStrongEnough(password)).toBe(will))

test('a code goes out once a minute, to a mobile that can get one', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const request = vi.fn(async (_: object): Promise<object> => ({ code: 'SUCCESS', success: true }))
  provideStandIns({ message: createMessage(), request: request })
  let mobile = '12345678'
  const { sendCode, sendText } = effectScope().run(() =>
    useSmsCode(
      () => mobile,
      text => text.length > 9,
    ),
  )!

  await sendCode('proof')
  expect([dialogs.toast?.title, request.mock.calls.length]).toEqual(['手机号码不正确！', 0])
  mobile = '2125550123'
  await sendCode('proof')
  expect(request.mock.calls[0]![0]).toMatchObject({ params: { codeKey: mobile, mobileCode: '001' } })
  vi.advanceTimersByTime(9000)
  expect(sendText.value).toBe('50秒后重发')
  await sendCode('proof')
  expect([dialogs.toast?.title, request.mock.calls.length]).toEqual(['验证码已经在路上了', 1])
  vi.advanceTimersByTime(50_000)
  expect(sendText.value).toBe('重新发送')
  await sendCode('proof')
  expect([sendText.value, request.mock.calls.length]).toEqual(['59秒后重发', 2])
  vi.advanceTimersByTime(60_000)
  request.mockResolvedValueOnce({ code: 'SMS_CODE_LIMIT', success: false, message: '请明天再试' })
  await sendCode('proof')
  expect([dialogs.toast?.title, sendText.value]).toEqual(['请明天再试', '发送验证码'])
})
