// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, reactive } from 'vue'
import type { SignedInUser } from '@/core/records/staff'
import { provideServices } from '@/core/services'
import { bus } from '@/runtime/bus'
import { startFunctions } from './test-functions'
import { useBadges } from './use-badges'

const request = vi.fn()
const error = vi.fn()
beforeEach(() => {
  vi.useFakeTimers()
  startFunctions()
  provideServices({ request, message: { error } as never })
})
afterEach(() => vi.useRealTimers())

const user: SignedInUser = { id: 9, no: '101', managerRole: 'FIRST', status: 'NORMAL', groupUserNos: ['201', '101'] }
const asked = () => request.mock.calls.map(([{ url, params }]) => [url.split('/').at(-1), params?.userNos])

test('what others do is counted once for a burst; a failure leaves the last number and shows nothing', async () => {
  request.mockResolvedValue({ code: 'SUCCESS', content: 6 })
  const props = reactive({ user, shopId: -1 })
  let badges!: ReturnType<typeof useBadges>['badges']
  const setup = () => void ({ badges } = useBadges(props, key => key === 'reservation'))
  createApp({ setup, render: () => null }).mount(document.createElement('div'))
  expect(request).not.toHaveBeenCalled()
  props.shopId = 5
  await vi.runAllTimersAsync()
  expect([badges.value.reservation, asked()]).toEqual([6, [['reservation_num', '201,101']]])

  request.mockClear().mockResolvedValue({ code: 'FAIL', message: '系统繁忙', content: null })
  bus.emit('socket-event', { ext: { createUser: { id: 9 } } })
  await vi.runAllTimersAsync()
  expect(request).not.toHaveBeenCalled()
  for (const id of [3, 4, 5]) bus.emit('socket-event', { ext: { createUser: { id } } })
  await vi.runAllTimersAsync()
  expect([badges.value.reservation, request.mock.calls.length, error.mock.calls]).toEqual([6, 1, []])
})
