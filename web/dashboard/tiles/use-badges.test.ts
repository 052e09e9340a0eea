// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, reactive } from 'vue'
import { reportChange } from '@/core/changes'
import type { SignedInUser } from '@/core/records/staff'
import { provideStandIns } from '@/core/test-services'
import { provideTileServices } from './test-services'
import { useBadges } from './use-badges'

const request = vi.fn()
const error = vi.fn()
beforeEach(() => {
  vi.useFakeTimers()
  provideTileServices()
  provideStandIns({ request, message: { error } })
})
afterEach(() => vi.useRealTimers())

/**
 * "101" is both the user's own number and in the group; the `Set` in `countBookings` merges them,
 * hence "201,101" below. Without `status`, no badge would be loaded.
 */
const user: SignedInUser = { id: 9, no: '101', managerRole: 'FIRST', status: 'NORMAL', groupUserNos: ['201', '101'] }
const asked = () => request.mock.calls.map(([{ url, params }]) => [url.split('/').at(-1), params?.userNos])

test('several changes cause one request; a failure leaves the last number and shows no message', async () => {
  request.mockResolvedValue({ code: 'SUCCESS', content: 6 })
  const props = reactive({ user, shopId: undefined as number | undefined })
  let badges!: ReturnType<typeof useBadges>['badges']
  const setup = () => void ({ badges } = useBadges(props, key => key === 'reservation'))
  createApp({ setup, render: () => null }).mount(document.createElement('div'))
  // Without a shop, `countBookings` returns `undefined` instead of sending a request.
  expect(request).not.toHaveBeenCalled()
  // Changing the shop triggers the watcher in `useBadges`, but the answer only arrives
  // asynchronously.
  props.shopId = 5
  await vi.runAllTimersAsync()
  expect([badges.value.reservation, asked()]).toEqual([6, [['reservation_num', '201,101']]])

  request.mockClear().mockResolvedValue({ code: 'FAIL', message: '系统繁忙', content: null })
  // The booking counter doesn't listen to this subject.
  reportChange('attendance')
  await vi.runAllTimersAsync()
  expect(request).not.toHaveBeenCalled()
  // All three reports come before any timer runs, and are answered by one request.
  for (let times = 0; times < 3; times++) reportChange('booking')
  await vi.runAllTimersAsync()
  // The failed reply must neither reset the 6 to 0 nor call `message.error`.
  expect([badges.value.reservation, request.mock.calls.length, error.mock.calls]).toEqual([6, 1, []])
})
