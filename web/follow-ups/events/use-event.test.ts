import { expect, test, vi } from 'vitest'
import type { EventFollowUp } from '@/core/records/event'
import { provideStandIns } from '@/core/test-services'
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
