import { expect, test, vi } from 'vitest'
import { provideServices } from '@/core/services'
import { createStorage } from '@/core/storage'
import { useMemberList } from './use-member-list'

test('somebody found in the search is shown at once, and as she is now when the list is loaded again', async () => {
  const request = vi.fn(async () => ({ code: 'SUCCESS', content: [{ id: 5, name: '林春芳', users: [] }], count: 1 }))
  provideServices({
    db: createStorage(),
    request: request as never,
    metadata: { get: async () => ({}), getUser: async () => ({ shopId: 11 }), getShopAssigned: () => [] } as never,
  })
  const { list, reload } = useMemberList({ userInfo: { id: 5, name: '林春芳', users: [{ positionNo: 'SECOND', no: '204' }] } })
  await vi.waitFor(() => expect(list.rows[0]?.users).toHaveLength(1))
  expect(request).not.toHaveBeenCalled()
  await reload()
  expect(list.rows[0]?.users).toEqual([])
})
