import { effectScope } from 'vue'
import { expect, test } from 'vitest'
import { createMessage } from '@/runtime/message'
import { provideServices } from '@/core/services'
import { createStorage } from '@/core/storage'
import { useWxerror } from './use-wxerror'

test('what stopped the start-up is told once', () => {
  const db = createStorage()
  provideServices({ db, message: createMessage() })
  db.setItem('setupError', { error: true, errorReason: '未开通企业微信' })
  const scope = effectScope()
  const open = (message?: string) => scope.run(() => useWxerror(message))!.msg.value
  expect(open('请重新登录')).toBe('未开通企业微信')
  expect(open('请重新登录')).toBe('请重新登录')
  expect(open()).toBe('初始化错误')
  scope.stop()
})
