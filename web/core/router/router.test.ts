import { beforeEach, expect, test, vi } from 'vitest'
import { bus } from '@/runtime/bus'
import type { PageName } from './pages'
import { createRouter, nameOfPath, type AppRouter } from './router'

/** A page stack that only counts. */
const pages = vi.hoisted(() => ({ open: [] as string[] }))

vi.mock('@/runtime/pages', () => ({
  stack: pages.open,
  stopOpening() {},
  pagesBelow: () => pages.open.length - 1,
  topPage: () => ({ path: pages.open.at(-1), query: {}, routeParams: {} }),
  openPage: async ({ url }: { url: string }) => void pages.open.push(url),
  replacePage: async ({ url }: { url: string }) => void pages.open.splice(-1, 1, url),
  relaunch: async ({ url }: { url: string }) => void pages.open.splice(0, Infinity, url),
  closePages: async (steps: number) => void pages.open.splice(-steps),
}))

beforeEach(() => void pages.open.splice(0))

function visit(names: string) {
  const router = createRouter()
  for (const name of names.split(' ')) void router.push({ name: name as PageName })
  return router
}

test('a page that is opened again stands in the history where it was used last', () => {
  expect(visit('dashboard memberList memberDetail memberList').routeHistory).toEqual(['dashboard', 'memberDetail', 'memberList'])
})

test.each([
  [-1, ['memberDetail', 'logFill'], 'memberDetail'],
  [0, ['memberDetail', 'logFill'], 'memberDetail'],
  [2, ['memberList', 'memberDetail'], 'memberList'],
])('going back by %i tells the page that shows again which one was left', (steps, [to, from], shown) => {
  vi.useFakeTimers()
  const heard: unknown[] = []
  const off = bus.on('page_backForm', news => heard.push(news))
  const router = visit('dashboard memberList memberDetail logFill')
  void router.back(steps, { saved: true })
  vi.advanceTimersByTime(100)
  expect(heard).toEqual([{ to, from, params: { saved: true } }])
  expect([nameOfPath(pages.open.at(-1)!), router.routeHistory.at(-1)]).toEqual([shown, shown])
  off()
  vi.useRealTimers()
})

test('back from the only page leads to the start', () => {
  void visit('memberList').back()
  expect(pages.open).toEqual(['/pages/index/index'])
})

/** Mistakes that don't compile. */
export const mistakes = (router: AppRouter) => [
  // @ts-expect-error There is no such page.
  router.push({ name: 'memberDetial' }),
  // @ts-expect-error The page can't do without its id.
  router.push({ name: 'versionDetail' }),
  // @ts-expect-error The same for who waits for an answer.
  router.ask('versionDetail', {}),
  // @ts-expect-error Nobody sends such an event.
  bus.on('device-bakc', () => {}),
]
