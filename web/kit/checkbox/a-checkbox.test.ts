// @vitest-environment happy-dom
import { createApp, h, nextTick, ref } from 'vue'
import { expect, test } from 'vitest'
import ACheckbox from './a-checkbox.vue'

const ids = [1, 2, 3]

/** Mounts a checkbox for all ids above one for each id. Returns their states after each tap: 1, 0, or "h" for half checked. */
async function group(chosen: number[], rendered: number[], taps: string[]) {
  const model = ref(chosen)
  const bound = () => ({ modelValue: model.value, 'onUpdate:modelValue': (now: number[]) => (model.value = now) })
  const host = document.createElement('div')
  const boxes = () => [
    h(ACheckbox<number[]>, { all: ids, label: 'all', ...bound() }),
    ...rendered.map(id => h(ACheckbox<number[]>, { id, label: String(id), ...bound() })),
  ]
  createApp({ render: boxes }).mount(host)
  const marks: Record<string, string> = { true: '1', false: '0', mixed: 'h' }
  const look = () => [...host.querySelectorAll('button')].map(box => marks[box.getAttribute('aria-checked')!]).join('')
  const looks = [look()]
  for (const tap of taps) {
    host.querySelector<HTMLElement>(`[aria-label="${tap}"]`)!.click()
    await nextTick()
    looks.push(look())
  }
  return { looks: looks.join(' '), model: model.value }
}

test.each<[string, number[], number[], string[], string, number[]]>([
  [
    'a checkbox for all checks them, and is half checked while one is missing',
    [],
    ids,
    ['all', '2', 'all', 'all'],
    '0000 1111 h101 1111 0000',
    [],
  ],
  ['checking the last one checks the checkbox for all', [9], ids, ['1', '2', '3'], '0000 h100 h110 1111', [9, 1, 2, 3]],
  ['ids without a checkbox count, too', [3], [1], ['all', '1'], 'h0 11 h0', [3, 2].sort()],
])('%s', async (_, chosen, rendered, taps, looks, model) => {
  const result = await group(chosen, rendered, taps)
  expect(result.looks).toBe(looks)
  expect([...result.model].sort((a, b) => a - b)).toEqual([...model].sort((a, b) => a - b))
})

test('a checkbox without v-model keeps its own state', async () => {
  const host = document.createElement('div')
  createApp({ render: () => h(ACheckbox<boolean>, { checked: true }) }).mount(host)
  const box = host.querySelector('button')!
  expect(box.ariaChecked ?? box.getAttribute('aria-checked')).toBe('true')
  box.click()
  await nextTick()
  expect(box.getAttribute('aria-checked')).toBe('false')
})
