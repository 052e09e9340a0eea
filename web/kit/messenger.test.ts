import { createApp, h, ref, type ComponentPublicInstance } from 'vue'
import { expect, test, vi } from 'vitest'
import { installMessenger } from './messenger'

type Messenger = ComponentPublicInstance & Record<'$dispatch' | '$broadcast' | '$invoke', (...given: unknown[]) => void>

/** App > Page > Box > Box > Leaf */
function mount() {
  const heard = vi.fn()
  const called = vi.fn()
  const leaf = ref<Messenger>()
  const hears = (who: string) => ({ onTell: (...given: unknown[]) => heard(who, ...given) })
  const Leaf = {
    name: 'Leaf',
    methods: { fill: called },
    render: () => h('i'),
  }
  const Box = (inner: object, who: string) => ({ name: 'Box', render: () => h('p', [h(inner, { ...hears(who), ...(inner === Leaf && { ref: leaf }) })]) })
  const Page = { name: 'Page', render: () => h('div', [h(Box(Box(Leaf, 'leaf'), 'inner'), hears('outer'))]) }
  const app = createApp({ name: 'App', inheritAttrs: false, render: () => h(Page, hears('page')) }, hears('app'))
  installMessenger(app)
  const root = app.mount(document.createElement('div')) as Messenger
  return { heard, called, leaf: leaf.value!, root }
}

test('an event goes up to the nearest component of the name', () => {
  const { leaf, heard } = mount()
  leaf.$dispatch('tell', { type: 'text' })
  leaf.$dispatch('', 'tell', [1, 2])
  leaf.$dispatch('Box', 'tell', true)
  leaf.$dispatch('tell')
  leaf.$dispatch('Nobody', 'tell', true)
  expect(heard.mock.calls).toEqual([['app', { type: 'text' }], ['app', 1, 2], ['inner', true]])
})

test('an event goes down to those of the name, not below them; without a name to all', () => {
  const { root, heard } = mount()
  root.$broadcast('Box', 'tell', 1)
  expect(heard.mock.calls).toEqual([['outer', 1]])
  heard.mockClear()
  root.$broadcast(undefined, 'tell', 1)
  expect(heard.mock.calls.map(([who]) => who)).toEqual(['page', 'outer', 'inner', 'leaf'])
  heard.mockClear()
  root.$broadcast('', 'tell', 1)
  expect(heard.mock.calls.map(([who]) => who)).toEqual(['page'])
})

test('a method is called by name', () => {
  const { root, called } = mount()
  root.$invoke('Leaf', 'fill', 1, 2)
  root.$invoke('Leaf', 'missing')
  expect(called.mock.calls).toEqual([[1, 2]])
  expect(() => root.$invoke('Leaf', '')).toThrow(/methodName$/)
  expect(() => root.$invoke(1, 'fill')).toThrow(/componentName$/)
})
