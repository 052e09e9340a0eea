// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { definePages } from './page-entries'
import type { Opening, PageName } from './pages'
import { readId } from './readers'
import type { AppRouter } from './router'
import { pathOf } from './routes'

const pages: PageName[] = ['main', 'dashboard', 'memberList', 'memberDetail', 'logFill', 'appointment', 'selectMember', 'createAppointment']

/** Starts the app as after a reload, on the page of the browser's entry. */
async function start() {
  vi.resetModules()
  const { startPages } = await import('@/runtime/pages')
  const { createRouter } = await import('./router')
  const router = createRouter()
  const load = async () => ({ default: {} })
  await startPages(
    pages.map(name => ({ path: pathOf(name), load })),
    {
      before: () => undefined,
      after: () => undefined,
      home: () => ({ url: pathOf('dashboard') }),
      leave: () => router.back(),
    },
  )
  return router
}

/** Starts the app and opens pages, whose names are separated by spaces. Each gets its position as the parameter `id`. */
async function visit(names: string) {
  const router = await start()
  for (const [id, name] of names.split(' ').entries()) await router.push({ name, params: { id } } as Opening)
  return router
}

async function topPage() {
  const [{ closePage }, { stack }] = await Promise.all([import('@/runtime/pages'), import('@/runtime/stack')])
  const page = stack.at(-1)!
  return { close: (answer?: unknown) => closePage(page, answer) }
}

const shown = (router: AppRouter) => {
  const { name, params } = router.getCurrentRoute()
  return [name, params.id]
}

beforeEach(() => history.replaceState(null, '', `#${pathOf('dashboard')}`))

test('going back from one customer to another shows each again', async () => {
  const router = await visit('memberList memberDetail memberDetail')
  expect(router.getHistory()).toEqual(['dashboard', 'memberList', 'memberDetail', 'memberDetail'])
  await router.back()
  expect(shown(router)).toEqual(['memberDetail', 1])
  await router.back()
  expect(shown(router)).toEqual(['memberList', 0])
  await router.back()
  expect(router.getHistory()).toEqual(['dashboard'])
})

test('a page that closes late leaves those open that the user has opened above it', async () => {
  const router = await visit('memberDetail memberList')
  const closed = vi.fn()
  void router.ask('memberDetail', { customerMessage: { id: 5 } }).then(closed)
  await vi.waitFor(() => expect(router.getHistory()).toHaveLength(4))
  const late = await topPage()
  await router.push({ name: 'logFill' } as Opening)
  await late.close({ isDone: true })
  expect([router.getHistory(), closed.mock.calls]).toEqual([['dashboard', 'memberDetail', 'memberList', 'logFill'], [[{ isDone: true }]]])
  await late.close()
  expect(router.getHistory()).toHaveLength(4)
})

test('a page’s answer goes to whoever asked for it; there is none if the user went back', async () => {
  const router = await visit('appointment')
  const proposal = { shopId: 5, addApointparams: { appointment: { startTime: 1, endTime: 2 } } }
  const ask = async () => {
    const booking = router.ask('selectMember', proposal)
    await vi.waitFor(() => expect(shown(router)[0]).toBe('selectMember'))
    return booking
  }
  const asked = vi.fn()
  void ask().then(asked)
  await vi.waitFor(() => expect(shown(router)[0]).toBe('selectMember'))
  await (await topPage()).close({ id: 7 })
  expect(asked).toHaveBeenLastCalledWith({ id: 7 })
  expect(shown(router)[0]).toBe('appointment')

  void ask().then(asked)
  await vi.waitFor(() => expect(shown(router)[0]).toBe('selectMember'))
  const { page } = history.state
  history.replaceState({ page: { ...page, step: page.step - 1 } }, '')
  dispatchEvent(new Event('popstate'))
  await vi.waitFor(() => expect(asked).toHaveBeenLastCalledWith(undefined))
})

test('back from the only page opens the start page', async () => {
  const router = await start()
  await router.back()
  expect(router.getCurrentRoute().name).toBe('main')
})

/** These mistakes must not compile. */
export const mistakes = (router: AppRouter, load: () => Promise<{ default: object }>) => [
  // @ts-expect-error There is no such page.
  router.push({ name: 'memberDetial' }),
  // @ts-expect-error The page needs its id.
  router.push({ name: 'versionDetail' }),
  // @ts-expect-error The id is a number.
  router.push({ name: 'versionDetail', params: { id: '5' } }),
  // @ts-expect-error The page needs its id.
  router.ask('versionDetail', {}),
  // @ts-expect-error The id needs a reader, since it isn't text.
  definePages({ versionDetail: { load, needs: ['id'] } }),
  // @ts-expect-error The id is needed.
  definePages({ versionDetail: { load, reads: { id: readId }, needs: [] } }),
]
