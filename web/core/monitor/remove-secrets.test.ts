// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { copyWithoutSecrets, removeSecrets } from './remove-secrets'

test.each([
  ['https://x/#/a?code=Ab1-2&env=1', 'https://x/#/a?code=***&env=1'],
  ['https://x/api/sms?mobile=138&smsCode=1234&requestId=a1', 'https://x/api/sms?mobile=138&smsCode=***&requestId=***'],
  [`https://x/?back=${encodeURIComponent('https://y/?code=Ab1&a=1')}`, `https://x/?back=${encodeURIComponent('https://y/?code=***&a=1')}`],
  [
    '{"mobile":"138","password":"p","passwordConfirm":"p","refreshToken":"r"}',
    '{"mobile":"138","password":"***","passwordConfirm":"***","refreshToken":"***"}',
  ],
  ['failed with {"password":"p"', 'failed with {"password":"***"'],
  [String.raw`failed with {"password":"a\"b","pwd":123456,"code":500}`, 'failed with {"password":"***","pwd":"***","code":500}'],
  [String.raw`failed with {"data":"{\"password\":\"p\"}"}`, String.raw`failed with {"data":"{\"password\":\"***\"}"}`],
  ['failed with {"id":1,"password":"cut o', 'failed with {"id":1,"password":"***"'],
  ['Authorization was Bearer abc.def', 'Authorization was Bearer ***'],
  ['{"code":"INVALID_TOKEN","message":"无效的Token"}', '{"code":"INVALID_TOKEN","message":"无效的Token"}'],
  ['100% sure = yes', '100% sure = yes'],
])('%s', (text, cleaned) => {
  expect(removeSecrets(text)).toBe(cleaned)
})

test('a secret at the end of a long text is removed before the text is cut off', () => {
  const start = `failed with ${'a'.repeat(9950)}`
  expect(removeSecrets(`${start}{"password":"${'p'.repeat(100)}"}`)).toBe(`${start}{"password":"***"}`)
})

test('a failed call leaves its secrets on the phone', () => {
  const failure = {
    status: 401,
    data: { code: 'INVALID_TOKEN' },
    config: { headers: { Authorization: 'Bearer abc' }, data: '{"password":"p"}', params: { code: '0x9A' } },
  }
  expect(copyWithoutSecrets([failure])).toEqual([
    {
      status: 401,
      data: { code: 'INVALID_TOKEN' },
      config: { headers: { Authorization: '***' }, data: '{"password":"***"}', params: { code: '***' } },
    },
  ])
})

test('circles, page elements and endless records are cut', () => {
  const circle: Record<string, unknown> = { name: 'a' }
  circle.self = circle
  expect(copyWithoutSecrets(circle)).toEqual({ name: 'a', self: '[circular]' })
  const list = Array.from({ length: 1e5 }, (_, id) => ({ id }))
  const text = JSON.stringify(copyWithoutSecrets({ body: document.body, list }))
  expect(text.length).toBeLessThan(50_000)
  expect(copyWithoutSecrets(new Error('no token=abc'))).toMatchObject({ message: 'no token=***' })
})
