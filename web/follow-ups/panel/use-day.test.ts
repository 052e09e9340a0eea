import { expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import type { CustomerAction } from '@/core/records/action'
import { provideServices } from '@/core/services'
import { modals } from '@/runtime/dialogs'
import { useDay } from './use-day'

const action = (id: number) => ({ id, customerId: id, type: 'CALL', actionStatus: 'UNFINISHED' }) as CustomerAction

test('what was finished stays so when the page is drawn again, and the next one follows', async () => {
  provideServices({
    message: { showToast: vi.fn(), hideToast: vi.fn() } as never,
    metadata: { getTs: () => 5, getMuser: () => ({ name: '苏晚晴' }) } as never,
    request: (async ({ method }: { method: string }) => ({ code: 'SUCCESS', content: method === 'GET' ? {} : null })) as never,
  })
  const [first, second] = [action(1), action(2)]
  const isDone = { ...action(3), actionStatus: 'FINISHED' as const }
  const actions = shallowRef([first])
  const day = useDay({
    actions: () => actions.value, queue: () => [isDone, second], readOnly: () => false, emptied: vi.fn(),
  })
  await day.finish('已约好')
  await nextTick()
  expect(day.current.value).toMatchObject({ id: 1, actionStatus: 'FINISHED', feedback: '已约好' })
  modals.at(-1)!.answer(true)
  await vi.waitFor(() => expect(day.current.value?.id).toBe(2))
})

test.each([
  ['one', undefined, true],
  ['series', 'a', false],
] as const)('who deletes %s that the server no longer finds is rid of it, unless others may still be there', async (scope, batchSerial, isGone) => {
  provideServices({
    message: { showToast: vi.fn(), hideToast: vi.fn(), error: vi.fn() } as never,
    theme: { name: 'Quorvia' } as never,
    metadata: { getTs: () => 5, getMuser: () => ({}) } as never,
    request: (async ({ method }: { method: string }) => ({ code: method === 'DELETE' ? 'NOT_FOUND' : 'SUCCESS', content: {} })) as never,
  })
  const emptied = vi.fn()
  const actions = [{ ...action(1), batchSerial }]
  const day = useDay({ actions: () => actions, queue: () => [], readOnly: () => true, emptied })
  await day.remove(scope)
  expect(emptied.mock.calls.length > 0).toBe(isGone)
})
