// @vitest-environment happy-dom
import { createApp, h, ref } from 'vue'
import { expect, test } from 'vitest'
import { nextFrame } from '@/runtime/idle'
import { insertAtCursor } from './insert-at-cursor'

test('two emoji in a row are inserted one after the other', async () => {
  const text = ref('你好明天见')
  const app = createApp({ render: () => h('textarea', { value: text.value }) })
  const box = document.createElement('div')
  app.mount(box)
  const field = box.querySelector('textarea')!
  field.setSelectionRange(2, 2)
  for (const code of ['[微笑]', '[花]']) {
    text.value = insertAtCursor(field, code, 500)
    await nextFrame()
  }
  expect(text.value).toBe('你好[微笑][花]明天见')

  // The selected text is replaced, so it doesn't count towards the maximum length.
  field.setSelectionRange(0, 2)
  expect(insertAtCursor(field, '您好', text.value.length)).toBe('您好[微笑][花]明天见')
})
