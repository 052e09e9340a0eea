// @vitest-environment happy-dom
import { createApp, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { useBack } from './back'
import { closeModals, showModal } from './dialogs'
import { closeTopLayer } from './layers'
import { pageLifeKey, type PageLife } from './page'
import type { Page } from './stack'

vi.mock('./browser-history', () => ({ updateHistory: () => {} }))

function openPage(setup: () => void) {
  const page = {} as Page
  const app = createApp({ setup, render: () => null }).provide(pageLifeKey, { page } as PageLife)
  app.mount(document.createElement('div'))
  return { page, close: () => app.unmount() }
}

test('layers close in the reverse order of opening, then the form asks, then the page closes', async () => {
  const closed: string[] = []
  const isOpen = [ref(true), ref(false)]
  const mayLeave = ref(false)
  const { page, close } = openPage(() => {
    useBack(
      async () => {
        closed.push('form')
        return mayLeave.value && 'next'
      },
      () => true,
    )
    isOpen.forEach((popup, index) =>
      useBack(
        () => closed.push(`popup ${index}`) && (popup.value = false),
        () => popup.value,
      ),
    )
    useBack(() => void closed.push('page'))
  })
  isOpen[0]!.value = false
  for (const popup of isOpen.reverse()) popup.value = true
  for (let press = 0; press < 3; press++) expect(await closeTopLayer(page)).toBe(true)
  mayLeave.value = true
  await closeTopLayer(page)
  expect(closed).toEqual(['popup 0', 'popup 1', 'form', 'form', 'page'])
  close()
  expect(await closeTopLayer(page)).toBe(false)
})

test('going back leaves a question open unless it allows that, and its handle closes no other', async () => {
  const { page } = openPage(() => {})
  const [first, second] = [showModal({ content: '确认离开吗？' }), showModal({ content: '确认删除？' })]
  expect(await closeTopLayer(page)).toBe(true)
  first.close()
  expect(await first).toEqual({ confirm: false, cancel: true })
  expect(await closeTopLayer(page)).toBe(true)
  closeModals()
  await second
  expect(await closeTopLayer(page)).toBe(false)
  const third = showModal({ content: '确认继续么？', closesOnBack: true })
  expect(await closeTopLayer(page)).toBe(true)
  expect(await third).toEqual({ confirm: false, cancel: true })
})
