// @vitest-environment happy-dom
import { createApp, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { isTaken, useBack, type BackHandler } from './back'
import { dismissModals, showModal } from './dialogs'
import { pageLifeKey, type PageLife } from './page'
import type { Page } from './stack'

vi.mock('./browser-history', () => ({ holdPages: () => {} }))

/** A page with parts that take part in going back. */
function open(setup: () => void) {
  const page = { handlers: [] as BackHandler[] } as Page
  const app = createApp({ setup, render: () => null }).provide(pageLifeKey, { page } as PageLife)
  app.mount(document.createElement('div'))
  return { page, close: () => app.unmount() }
}

test('what opened last is asked first, then what is typed, and at last the page itself', async () => {
  const asked: string[] = []
  const isOpen = [ref(true), ref(false)]
  const mayLeave = ref(false)
  const { page, close } = open(() => {
    useBack(async () => {
      asked.push('form')
      return mayLeave.value && 'next'
    }, () => true)
    isOpen.forEach((popup, place) => useBack(() => asked.push(`popup ${place}`) && (popup.value = false), () => popup.value))
    useBack(() => void asked.push('page'))
  })
  isOpen[0]!.value = false
  for (const popup of isOpen.reverse()) popup.value = true
  for (let press = 0; press < 3; press++) expect(await isTaken(page)).toBe(true)
  mayLeave.value = true
  await isTaken(page)
  expect(asked).toEqual(['popup 0', 'popup 1', 'form', 'form', 'page'])
  close()
  expect(await isTaken(page)).toBe(false)
})

test('an open question waits for its answer', async () => {
  const { page } = open(() => {})
  const answer = showModal({ content: '确认离开吗？' })
  expect(await isTaken(page)).toBe(true)
  dismissModals()
  await answer
  expect(await isTaken(page)).toBe(false)
})
