import { expect, test, vi } from 'vitest'
import { provideStandIns } from '@/core/test-services'
import { createStorage } from '@/core/storage'
import type { ListRequest } from '../list-request'
import { markAsFound } from '../open-list'
import { useMemberList } from './use-member-list'

test('a customer found in the search is shown without a request, and is up to date after a reload and a restart', async () => {
  const request = vi.fn(async () => ({ code: 'SUCCESS', content: [{ id: 5, name: '林春芳', users: [] }], count: 1 }))
  provideStandIns({
    db: createStorage(),
    request: request,
    metadata: { get: async () => ({}), getUser: async () => ({ shopId: 11 }), getShopAssigned: () => [] },
  })
  const found: ListRequest = { userInfo: { id: 5, name: '林春芳', users: [{ positionNo: 'SECOND', no: '204' }] } }
  markAsFound(found)
  const { list } = useMemberList(found)
  await vi.waitFor(() => expect(list.rows[0]?.users).toHaveLength(1))
  expect(request).not.toHaveBeenCalled()
  await list.load()
  expect(list.rows[0]?.users).toEqual([])
  const afterRestart = useMemberList(structuredClone(found)).list
  await vi.waitFor(() => expect(afterRestart.rows[0]?.users).toEqual([]))
})
