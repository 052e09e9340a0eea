// @vitest-environment happy-dom
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { bus } from '@/runtime/bus'
import type { FreePage, Opening, PageName } from './pages'
import { pathOf, type AppRouter } from './router'
import { routes } from './routes'

/** Starts the app as after a reload, on the page of the browser's entry. */
async function start() {
  vi.resetModules()
  const { startPages } = await import('@/runtime/pages')
  const { createRouter, tellReturn } = await import('./router')
  const router = createRouter()
  const load = async () => ({ default: {} })
  await startPages(routes.map(({ path }) => ({ path, load })), {
    before: () => undefined,
    after: () => undefined,
    home: () => ({ url: pathOf('dashboard') }),
    returned: tellReturn,
    leave: () => router.back(),
  })
  return router
}

async function visit(names: string) {
  const router = await start()
  for (const [id, name] of names.split(' ').entries()) await router.push({ name, params: { id } } as Opening)
  return router
}

const shown = (router: AppRouter) => {
  const { name, params } = router.getCurrentRoute()
  return [name, params.id]
}

beforeEach(() => history.replaceState(null, '', `#${pathOf('dashboard')}`))

test('from one customer to another and back, each page is met again', async () => {
  const router = await visit('memberList memberDetail memberDetail')
  expect(router.getHistory()).toEqual(['dashboard', 'memberList', 'memberDetail', 'memberDetail'])
  await router.back()
  expect(shown(router)).toEqual(['memberDetail', 1])
  await router.back()
  expect(shown(router)).toEqual(['memberList', 0])
  await router.back()
  expect(router.getHistory()).toEqual(['dashboard'])
})

test.each<[FreePage, unknown[], number]>([
  ['memberDetail', ['memberDetail', 3], 5],
  ['memberList', ['memberList', 2], 4],
  ['logFill', ['logFill', 4], 6],
  ['approve', ['approve', undefined], 1],
])('back to %s stops at the nearest such page, also after a reload', async (name, page, length) => {
  const way = 'memberDetail memberDetail memberList memberDetail logFill'
  const router = await visit(way)
  await vi.waitFor(() => expect(history.state.page.below).toHaveLength(5))
  const before = history.state
  await router.backTo({ name })
  expect([shown(router), router.getHistory().length]).toEqual([page, length])

  history.replaceState(before, '')
  const again = await start()
  expect(again.getHistory()).toEqual(['dashboard', ...way.split(' ')])
  await again.backTo({ name })
  expect([shown(again), again.getHistory().length]).toEqual([page, length])
})

test.each<[number | undefined, PageName, PageName]>([
  [undefined, 'memberDetail', 'logFill'],
  [-1, 'memberDetail', 'logFill'],
  [2, 'memberList', 'memberDetail'],
])('going back by %s tells the page that shows again which one it had opened', async (steps, to, from) => {
  const router = await visit('memberList memberDetail logFill')
  const { bus } = await import('@/runtime/bus')
  const heard: unknown[] = []
  onTestFinished(bus.on('page_backForm', news => heard.push(news)))
  await router.back(steps, { saved: true })
  await vi.waitFor(() => expect(heard).toEqual([{ to, from, params: { saved: true } }]))
})

test('who asks a page gets its answer, or nothing when she went back', async () => {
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
  await router.push({ name: 'createAppointment', params: { ...proposal, customer: { id: 3 } } })
  await router.answer('selectMember', { id: 7 } as never)
  expect(asked).toHaveBeenLastCalledWith({ id: 7 })
  expect(shown(router)[0]).toBe('appointment')

  void ask().then(asked)
  await vi.waitFor(() => expect(shown(router)[0]).toBe('selectMember'))
  const { page } = history.state
  history.replaceState({ page: { ...page, step: page.step - 1 } }, '')
  dispatchEvent(new Event('popstate'))
  await vi.waitFor(() => expect(asked).toHaveBeenLastCalledWith(undefined))
})

test('back from the only page starts over', async () => {
  const router = await start()
  await router.back()
  expect(router.getCurrentRoute().name).toBe('main')
})

/** Mistakes that don't compile. */
export const mistakes = (router: AppRouter, on: typeof bus.on) => [
  // @ts-expect-error There is no such page.
  router.push({ name: 'memberDetial' }),
  // @ts-expect-error The page can't do without its id.
  router.push({ name: 'versionDetail' }),
  // @ts-expect-error The same for who waits for an answer.
  router.ask('versionDetail', {}),
  // @ts-expect-error Nobody sends such an event.
  on('page_bakc', () => {}),
]
