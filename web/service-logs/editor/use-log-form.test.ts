// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { LogItem, LogTemplate, ServiceLog } from '@/core/records/service-log'
import { createMessage } from '@/runtime/message'
import { provideServices } from '@/core/services'
import { startCore } from '@/core/test-core'
import { useLogForm } from './use-log-form'

const answers = (...values: string[]) => values.map((value, place): LogItem => ({ type: 'text', title: `问题${place}`, value }))

test('saving a log and restoring its draft keep what a colleague has published in the meantime', async () => {
  const log = { id: 7, content: answers('干', '好'), isVisible: 'N', createUser: { id: 9 } } as ServiceLog
  const core = startCore(({ path }) => ({
    body: { code: 'SUCCESS', content: path.endsWith('customer_service_log') ? [{ ...log, content: answers('油', '好') }] : null },
  }))
  provideServices({ ...core, message: createMessage() })
  const open = (opened: ServiceLog) =>
    effectScope().run(() => useLogForm({ customer: { id: 1, name: '顾清扬' }, log: opened }, [], vi.fn()))!

  open(log).items.value[1]!.answer = ['很好']
  await Promise.resolve()
  const form = open({ ...log, content: answers('混合', '好') })
  expect([form.isRestored.value, form.items.value.map(({ answer }) => answer[0])]).toEqual([true, ['混合', '很好']])

  expect(await form.save()).toBe(true)
  const { content } = core.sent.at(-1)!.body as ServiceLog
  expect(content.map(({ value }) => value)).toEqual(['油', '很好'])
})

test('changes to a log that are taken back after a lost response are saved once more', async () => {
  let stored = { id: 7, content: answers('干'), isVisible: 'N', createUser: { id: 9 } } as ServiceLog
  let isResponseLost = true
  const core = startCore(({ method, body }) => {
    if (method === 'PUT') stored = { ...stored, ...(body as ServiceLog) }
    if (method === 'PUT' && isResponseLost) throw new TypeError('no network')
    return { body: { code: 'SUCCESS', content: [stored] } }
  })
  provideServices({ ...core, message: createMessage() })
  const form = effectScope().run(() => useLogForm({ customer: { id: 1, name: '顾清扬' }, log: stored }, [], vi.fn()))!
  const enter = (answer: string, isHidden: boolean) => {
    form.items.value[0]!.answer = [answer]
    form.hidden.value = isHidden
  }

  enter('油', true)
  expect(await form.save()).toBe(false)
  isResponseLost = false
  enter('干', false)
  expect(await form.save()).toBe(true)
  expect(stored).toMatchObject({ content: [{ value: '干' }], isVisible: 'N' })
})

const template = { code: 'T1', title: '护理', isVisible: 'N', content: answers('') } as LogTemplate

test('a new log that got no answer is stored once, also if the app is opened again without a network', async () => {
  const stored = new Map<string, ServiceLog>()
  let [isEnding, isOffline] = [true, false]
  const core = startCore(({ body, query: { requestId = '' } }) => {
    if (isOffline) throw new TypeError('no network')
    stored.set(requestId, body)
    return isEnding ? new Promise<never>(() => undefined) : { body: { code: 'SUCCESS', content: 3, requestId } }
  })
  provideServices({ ...core, message: createMessage() })
  const onSaved = vi.fn()
  const open = () => effectScope().run(() => useLogForm({ customer: { id: 1, name: '顾清扬', shopId: 5 } }, [template], onSaved))!

  const form = open()
  form.items.value[0]!.answer = ['皮肤稳定']
  void form.save()
  await expect.poll(() => stored.size).toBe(1)
  ;[isEnding, isOffline] = [false, true]
  expect(await open().save()).toBe(false)
  isOffline = false
  expect(await open().save()).toBe(true)
  expect([...stored.values()]).toMatchObject([{ content: [{ value: '皮肤稳定' }] }])
  expect(open().isRestored.value).toBe(false)
})
