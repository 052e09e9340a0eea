// @vitest-environment happy-dom
import { createApp, h, nextTick, reactive } from 'vue'
import { expect, test } from 'vitest'
import Pagination from './pagination.vue'

test('changes the page only if the current one no longer exists', async () => {
  const chosen: number[] = []
  const list = reactive({ modelValue: 1, total: 0 })
  const onPageChange = (page: number) => chosen.push((list.modelValue = page))
  createApp({ render: () => h(Pagination, { ...list, onPageChange }) }).mount(document.createElement('div'))
  for (const change of [{ total: 45 }, { modelValue: 3 }, { total: 41 }, { total: 40 }, { total: 0 }]) {
    Object.assign(list, change)
    await nextTick()
  }
  expect(chosen).toEqual([2])
})
