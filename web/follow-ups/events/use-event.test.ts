import { expect, test, vi } from 'vitest'
import type { EventFollowUp } from '@/core/records/event'
import { provideServices } from '@/core/services'
import { modals } from '@/runtime/dialogs'
import { useEvent } from './use-event'

test('a record that is deleted is sent as deleted', async () => {
  const request = vi.fn(async () => ({ code: 'SUCCESS', content: {} }))
  provideServices({ message: {} as never, metadata: { getPermissions: () => ({}) } as never, request: request as never })
  const { drop } = useEvent({ eventId: () => 1, shopId: () => 11, changed: vi.fn(), closed: vi.fn() })
  const record = { id: 5, eventId: 1, content: '已电话沟通', imgs: [], status: 'NORMAL' } as unknown as EventFollowUp
  const dropped = drop(record)
  modals.at(-1)!.answer(true)
  await dropped
  expect(JSON.stringify(request.mock.calls)).toContain('"status":"DELETED"')
})
