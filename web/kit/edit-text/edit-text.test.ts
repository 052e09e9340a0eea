import { expect, test } from 'vitest'
import { provideServices } from '@/core/services'
import { refusalOf } from './check-text'

provideServices({ metadata: { getInterConfig: () => ({ countryCode: 'CN', isLimitMobile: 'Y' }) } as never })

test.each([
  ['', { mustHave: true }, '内容不可为空！'],
  ['', { editLimit: 'no' }, ''],
  ['A12b', { editLimit: 'no' }, ''],
  ['A-12', { editLimit: 'no' }, '请输入1-12位字母或数字的档案号'],
  ['13800008001', { editLimit: 'mobile' }, '新的手机号与旧的手机号一致！'],
  ['1380000', { editLimit: 'mobile' }, '请输入正确的手机号码！'],
  ['13800008002', { editLimit: 'mobile' }, ''],
  ['五个字符哦', { editLimit: '6' }, '最少输入6位！'],
  ['这是六个字符', { editLimit: 6 }, ''],
  ['3', { editLimit: 'serviceCycle' }, ''],
])('"%s" by %o: %s', (text, rules, refusal) => {
  expect(refusalOf(text, { ...rules, oldMobile: '13800008001' })).toBe(refusal)
})
