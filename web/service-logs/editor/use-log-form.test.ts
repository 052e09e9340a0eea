// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { LogItem, LogTemplate, ServiceLog } from '@/core/records/service-log'
import { createMessage } from '@/runtime/message'
import { provideServices } from '@/core/services'
import { startCore } from '@/core/test-core'
import { confirmRequestIds } from '@/core/request/send-once'
import { answerOnce } from '@/core/test-services'
import { finishSentLog } from './finish-sent-log'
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

const template = { code: 'T1', title: '护理', isVisible: 'N', content: answers('') } as LogTemplate
const customer = { id: 1, name: '顾清扬', shopId: 5 }

/** Starts a server that stores new logs, but whose responses are lost until `reconnect` is called. */
function startOffline() {
  let isOffline = true
  const stored: ServiceLog[] = []
  const answer = answerOnce()
  const core = startCore(({ method, body, query }) => {
    const add = () => stored.push({ ...body, id: stored.length + 3, createUser: { id: 9 }, createTs: Date.now() }) + 2
    const reply = method === 'POST' && answer(query, () => ({ code: 'SUCCESS', content: add() }))
    if (isOffline) throw new TypeError('offline')
    return { body: reply || { code: 'SUCCESS', content: method === 'GET' ? stored : null } }
  })
  provideServices({ ...core, message: createMessage() })
  confirmRequestIds(true)
  return { ...core, stored, reconnect: () => (isOffline = false) }
}

test('a new log whose response was lost is changed instead of created again, even after the form was closed', async () => {
  const core = startOffline()
  const open = () => effectScope().run(() => useLogForm({ customer }, [template], vi.fn()))!

  const first = open()
  first.items.value[0]!.answer = ['皮肤稳定']
  expect(await first.save()).toBe(false)
  core.reconnect()
  const second = open()
  second.items.value[0]!.answer = ['皮肤很稳定']
  expect(await second.save()).toBe(true)
  expect(core.stored).toHaveLength(1)
  expect(core.sent.at(-1)).toMatchObject({ method: 'PUT', path: '/customer/12/log/3', body: { content: [{ value: '皮肤很稳定' }] } })
  expect(open().isRestored.value).toBe(false)
})

test('a later log of the same customer replaces no log whose response was lost', async () => {
  const core = startOffline()
  const open = async () => {
    const subject = await finishSentLog({ customer })
    return { subject, ...effectScope().run(() => useLogForm(subject, [template], vi.fn()))! }
  }
  const first = await open()
  first.items.value[0]!.answer = ['皮肤稳定']
  expect(await first.save()).toBe(false)
  core.reconnect()

  first.items.value[0]!.answer = ['皮肤很稳定']
  first.hidden.value = true
  await Promise.resolve()
  const changed = await open()
  expect([changed.subject.log?.id, changed.items.value[0]!.answer, changed.hidden.value]).toEqual([3, ['皮肤很稳定'], true])

  const next = await open()
  expect([next.subject.log, next.isRestored.value]).toEqual([undefined, false])
  next.items.value[0]!.answer = ['新的护理']
  expect(await next.save()).toBe(true)
  expect(core.sent.at(-1)).toMatchObject({ method: 'POST', body: { content: [{ value: '新的护理' }] } })
})
