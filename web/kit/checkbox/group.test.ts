import { createApp, h, nextTick, ref } from 'vue'
import { expect, test } from 'vitest'
import ACheckbox from './a-checkbox.vue'
import type { CheckModel } from './group'

interface Setting {
  preset?: CheckModel
  disabled?: string[]
  checkDisabled?: boolean
  /** The boxes in the order in which they appear. */
  order?: string[]
}

/** A box "all" over a, b and c; answers how they look after each tap, "h" for the half mark. */
async function group({ preset = [], disabled = [], checkDisabled = true, order = ['all', 'a', 'b', 'c'] }: Setting, taps: string[]) {
  const model = ref(preset)
  const shown = ref(order)
  const host = document.createElement('div')
  const box = (id: string) =>
    h(ACheckbox, {
      key: id,
      id,
      parent: id === 'all' ? '' : 'all',
      label: id,
      disabled: disabled.includes(id),
      checkDisabled,
      modelValue: model.value,
      'onUpdate:modelValue': (now: unknown) => (model.value = now as CheckModel),
    })
  createApp({ render: () => shown.value.map(box) }).mount(host)
  const marks: Record<string, string> = { true: '1', false: '0', mixed: 'h' }
  const look = () =>
    ['all', 'a', 'b', 'c'].map(id => marks[host.querySelector(`[aria-label=${id}]`)?.getAttribute('aria-checked') ?? ''] ?? '-').join('')
  await nextTick()
  const looks = [look()]
  for (const tap of taps) {
    if (tap.startsWith('-')) shown.value = shown.value.filter(id => id !== tap.slice(1))
    else host.querySelector<HTMLElement>(`[aria-label=${tap}]`)!.click()
    await nextTick()
    looks.push(look())
  }
  return looks
}

test.each<[string, Setting, string[], string[]]>([
  ['the box for all ticks them, and is half while one is missing', {}, ['all', 'b', 'b', 'all'], ['0000', '1111', 'h101', '1111', '0000']],
  ['the last one ticked ticks the box for all', {}, ['a', 'b', 'c'], ['0000', 'h100', 'h110', '1111']],
  ['a disabled one keeps the box for all open', { disabled: ['c'] }, ['all', 'c'], ['0000', 'h110', 'h110']],
  ['a disabled one may not count', { disabled: ['c'], checkDisabled: false }, ['all', 'a'], ['0000', '1110', 'h010']],
  ['children that appear first wait for their parent', { order: ['a', 'b', 'c', 'all'] }, ['all'], ['0000', '1111']],
  ['a box that goes away counts no more', {}, ['a', 'b', '-c'], ['0000', 'h100', 'h110', '111-']],
])('%s', async (_, setting, taps, looks) => {
  expect(await group(setting, taps)).toEqual(looks)
})

test('a preset box starts as it was set', async () => {
  const preset: CheckModel = [{ name: 'all', selected: true }]
  expect(await group({ preset, order: ['all'] }, ['all'])).toEqual(['1---', '0---'])
})
