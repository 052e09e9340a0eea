import { expect, test } from 'vitest'
import { shallowRef } from 'vue'
import type { CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import { useDayPanel } from './use-day-panel'

test('the panel keeps its order, and a to-do that its list no longer has', () => {
  const actions = [1, 2].map(id => ({ id }) as CustomerAction)
  const listed = shallowRef(actions)
  const { panel, open } = useDayPanel(() => listed.value)
  open({ id: 5 } as Customer, '2026/12/24', actions)
  const shown = () => panel.value.todos?.map(({ id }) => id)

  listed.value = [{ id: 3 } as CustomerAction, ...[...actions].reverse()]
  expect(shown()).toEqual([1, 2, 3])
  listed.value = []
  expect(shown()).toEqual([1, 2])
})
