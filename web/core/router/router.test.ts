import { beforeEach, expect, test, vi } from 'vitest'
import { bus } from '@/runtime/bus'
import { createRouter } from './router'

/** A page stack that only counts. */
const pages = vi.hoisted(() => ({ open: [] as string[] }))

vi.mock('@/runtime/pages', () => ({
  stack: pages.open,
  stopOpening() {},
  pagesBelow: () => pages.open.length - 1,
  topPage: () => ({ path: pages.open.at(-1), query: {}, routeParams: {} }),
  openPage: async ({ name }: { name: string }) => void pages.open.push(name),
  replacePage: async ({ name }: { name: string }) => void pages.open.splice(-1, 1, name),
  relaunch: async ({ name }: { name: string }) => void pages.open.splice(0, Infinity, name),
  closePages: async (steps: number) => void pages.open.splice(-steps),
}))

beforeEach(() => void pages.open.splice(0))

function visit(names: string) {
  const router = createRouter()
  for (const name of names.split(' ')) void router.push({ name })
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
  expect([pages.open.at(-1), router.routeHistory.at(-1)]).toEqual([shown, shown])
  off()
  vi.useRealTimers()
})

test('back from the only page leads to the start', () => {
  void visit('memberList').back()
  expect(pages.open).toEqual(['main'])
})

test('parameters reach the page as one record, the same objects', () => {
  const choose = () => {}
  const { resp } = createRouter().resolveRoute({ name: 'memberList', params: { id: 1, choose }, query: { id: 2 } })
  expect(resp).toMatchObject({ url: '/pagesA/member/memberList', routeParams: { id: 2, choose } })
})
