import { expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import type { CustomerAction } from '@/core/records/action'
import { provideStandIns } from '@/core/test-services'
import { openModals } from '@/runtime/dialogs'
import { useTodoPanel } from './use-todo-panel'

const todo = (id: number) => ({ id, customerId: id, type: 'CALL', actionStatus: 'UNFINISHED' }) as CustomerAction

test('a finished to-do is shown as finished at once, and the next unfinished one follows', async () => {
  provideStandIns({
    message: { showToast: vi.fn(), hideToast: vi.fn() },
    metadata: { getMuser: () => ({ name: '苏晚晴' }) },
    request: async ({ method }: { method: string }) => ({ code: 'SUCCESS', content: method === 'GET' ? {} : null }),
  })
  const [first, second] = [todo(1), todo(2)]
  const finished = { ...todo(3), actionStatus: 'FINISHED' as const }
  const todos = shallowRef([first])
  const panel = useTodoPanel({ todos: () => todos.value, queue: () => [finished, second], readOnly: () => false, onEmpty: vi.fn() })
  await panel.finishTodo('已约好', new AbortController().signal)
  await nextTick()
  expect(panel.current.value).toMatchObject({ id: 1, actionStatus: 'FINISHED', feedback: '已约好' })
  await vi.waitFor(() => openModals().at(-1)!.answer(true), { timeout: 3000 })
  await vi.waitFor(() => expect(panel.current.value?.id).toBe(2))
})

test.each([
  ['one', undefined, true],
  ['series', 'a', false],
] as const)(
  'deleting %s that the server no longer finds closes the panel only if nothing can be left',
  async (scope, batchSerial, isClosed) => {
    provideStandIns({
      message: { showToast: vi.fn(), hideToast: vi.fn(), error: vi.fn() },
      theme: { name: 'Quorvia' },
      metadata: { getMuser: () => ({}) },
      request: async ({ method }: { method: string }) => ({ code: method === 'DELETE' ? 'NOT_FOUND' : 'SUCCESS', content: {} }),
    })
    const onEmpty = vi.fn()
    const panel = useTodoPanel({ todos: () => [{ ...todo(1), batchSerial }], queue: () => [], readOnly: () => true, onEmpty })
    await panel.removeTodos(scope)
    expect(onEmpty.mock.calls.length > 0).toBe(isClosed)
  },
)
