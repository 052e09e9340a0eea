import { expect, test, vi } from 'vitest'
import type { EventFollowUp } from '@/core/records/event'
import type { RequestOptions } from '@/core/request/client'
import { answerOnce, provideStandIns } from '@/core/test-services'
import { openModals } from '@/runtime/dialogs'
import { useEvent } from './use-event'

test('a deleted record is sent with the status "DELETED"', async () => {
  const request = vi.fn(async () => ({ code: 'SUCCESS', content: {} }))
  provideStandIns({ message: { showToast: vi.fn() }, metadata: { getPermissions: () => ({}) }, request: request })
  const { removeRecord } = useEvent({ eventId: () => 1, shopId: () => 11, onClose: vi.fn() })
  const record = { id: 5, eventId: 1, content: '已电话沟通', imgs: [], status: 'NORMAL' } as unknown as EventFollowUp
  const removal = removeRecord(record)
  openModals().at(-1)!.answer(true)
  await removal
  expect(JSON.stringify(request.mock.calls)).toContain('"status":"DELETED"')
})

test('a record whose response was lost is changed instead of added again; the next one is new', async () => {
  const me = { id: 7, name: '许知夏' }
  const eventFlow: { id: number; content: string; createUser: typeof me; createTs: number }[] = []
  let isOffline = false
  let isFirst = true
  const answer = answerOnce()
  /** The server. The response to the first change is lost, and then the connection stays broken until `isOffline` is reset. */
  const request = async ({ method, data, url, identity }: RequestOptions & { data: { content: string } }) => {
    if (isOffline) throw { message: 'offline' }
    if (method === 'GET') return { code: 'SUCCESS', content: { id: 1, eventFlow: structuredClone(eventFlow) } }
    if (method === 'PATCH') eventFlow.find(({ id }) => url.endsWith(`/${id}`))!.content = data.content
    const add = () => eventFlow.push({ id: eventFlow.length + 1, content: data.content, createUser: me, createTs: Date.now() })
    const reply = answer(identity, () => ({ code: 'SUCCESS', content: method === 'POST' ? add() : null }))
    isOffline = isFirst
    isFirst = false
    if (isOffline) throw { message: 'offline' }
    return reply
  }
  const showToast = vi.fn()
  provideStandIns({
    message: { error: vi.fn(), hideToast: vi.fn(), showToast },
    metadata: { getPermissions: () => ({}), getMuser: () => me },
    request: request as never,
  })
  const { startRecord, addRecord, reload } = useEvent({ eventId: () => 1, shopId: () => 11, onClose: vi.fn() })

  const { signal } = new AbortController()
  startRecord()
  expect(await addRecord({ content: '约了周五', imgs: [] }, signal)).toBe(false)
  isOffline = false
  expect(await addRecord({ content: '约了周六', imgs: [] }, signal)).toBe(true)
  await reload()
  startRecord()
  expect(await addRecord({ content: '已到店', imgs: [] }, AbortSignal.abort()), 'after the user has left').toBe(true)
  expect(showToast).toHaveBeenCalledOnce()
  expect(eventFlow.map(({ content }) => content)).toEqual(['约了周六', '已到店'])
})
