import { expect, test } from 'vitest'
import { nextTick, ref, shallowRef } from 'vue'
import type { CustomerAction } from '@/core/records/action'
import { findChanges, useDayChanges } from './day-changes'

const actions = (...finished: boolean[]) =>
  finished.map((isFinished, id) => ({ id, actionStatus: isFinished ? 'FINISHED' : 'UNFINISHED' }) as CustomerAction)

test.each([
  [actions(false), actions(true), 'finished'],
  [actions(), actions(false), 'first'],
  [actions(true), actions(true, false), 'more'],
  [actions(true, false), actions(true), undefined],
  [actions(true), actions(true), undefined],
])('%j, then %j: %s', (before, now, change) => expect(findChanges(new Map([['a', before]]), new Map([['a', now]])).get('a')).toBe(change))

test('a day that changes behind the panel is highlighted when the panel closes', async () => {
  const days = (isFinished: boolean) => new Map([['a', actions(isFinished)]])
  const answer = shallowRef<Map<string, CustomerAction[]>>()
  const isOpen = ref(false)
  const changes = useDayChanges(
    () => answer.value,
    loaded => loaded,
    () => isOpen.value,
  )
  const steps = [
    () => (answer.value = days(false)),
    () => (isOpen.value = true),
    () => (answer.value = days(true)),
    () => (isOpen.value = false),
  ]
  const sizes = []
  for (const step of steps) {
    step()
    await nextTick()
    sizes.push(changes.value.size)
  }
  expect(sizes).toEqual([0, 0, 0, 1])
})
