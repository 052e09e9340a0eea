// @vitest-environment happy-dom
import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { reportAllChanges } from '@/core/changes'
import { provideServices } from '@/core/services'
import { startCore } from '@/core/test-core'
import { createMessage } from '@/runtime/message'
import { wait } from '@/runtime/wait'
import { useShiftSettings } from './use-shift-settings'

const closePage = vi.hoisted(() => vi.fn())
vi.mock('@/core/router/pages', () => ({ useAnswer: () => closePage }))

test('the page closes after a save during which the new shift has already been loaded', async () => {
  const stored = [{ id: 1, name: '早班', checkInTimeValue: '09:00', checkOutTimeValue: '18:00' }]
  let answer = () => {}
  const core = startCore(async ({ method }) => {
    if (method !== 'GET') {
      stored.push({ id: 2, name: '晚班', checkInTimeValue: '12:00', checkOutTimeValue: '21:00' })
      await new Promise<void>(resolve => (answer = resolve))
    }
    return { body: { code: 'SUCCESS', content: method === 'GET' ? [...stored] : stored.map(({ id }) => id) } }
  })
  provideServices({ ...core, message: createMessage() })
  const { add, draft, save } = effectScope().run(() => useShiftSettings(11))!
  await wait(10)
  add()
  Object.assign(draft.value.shifts[1]!, { name: '晚班', checkInTime: '12:00', checkOutTime: '21:00' })

  const saved = save()
  await wait(10)
  reportAllChanges()
  await vi.waitFor(() => expect(draft.value.shifts[1]!.id).toBe(2))
  answer()
  expect(await saved).toBe(true)
  expect(closePage).toHaveBeenCalledOnce()
  expect(draft.value.shifts.map(({ id }) => id)).toEqual([1, 2])
})
