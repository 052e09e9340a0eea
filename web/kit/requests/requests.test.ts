// @vitest-environment happy-dom
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { ref } from 'vue'
import { reportChange } from '@/core/changes'
import { failureText } from '@/core/format/failure-text'
import { cancelled, sessionOver } from '@/core/request/failure'
import { provideStandIns } from '@/core/test-services'
import type { Paging, Reply } from '@/core/wire'
import { cancelLoading, openModals, showToast, visibleLoading } from '@/runtime/dialogs'
import { addLayer, removeLayer } from '@/runtime/layers'
import { stack, type Page } from '@/runtime/stack'
import { showFailure } from './show-failure'
import { useForm } from './use-form'
import { useLatest } from './use-latest'
import { useRows } from './use-rows'
import { useSave } from './use-save'
import { whileLoading, whileSaving } from './while-loading'

// The real module moves the focus in forms, and the forms in these tests have no elements.
vi.mock('@/runtime/layer-focus')

const error = vi.fn()
const hideToast = vi.fn()
beforeEach(() => {
  error.mockClear()
  hideToast.mockClear()
  provideStandIns({ message: { error, hideToast, showLoading: vi.fn(), hideLoading: vi.fn() }, theme: { name: 'Quorvia' } })
})

/** Creates a server. `ask` sends a request, which stays in `waiting` until the test calls its `answer` or `fail`. */
function server<Answer>() {
  const waiting: { answer: (answer: Answer) => void; fail: (reason: unknown) => void; asked: unknown }[] = []
  return {
    waiting,
    ask: (asked?: unknown) => new Promise<Answer>((answer, fail) => waiting.push({ answer, fail, asked })),
  }
}
const settle = () => new Promise(resolve => setTimeout(resolve))
const offline = { message: '当前网络异常' }

test('keeps only the response to the latest request', async () => {
  const { ask, waiting } = server<string>()
  const { answer, failure, loading, load } = useLatest((id: number) => ask(id))
  void load(1)
  void load(2)
  waiting[1]!.answer('two')
  await settle()
  waiting[0]!.answer('one')
  await settle()
  expect(answer.value).toBe('two')
  void load(2)
  expect(answer.value).toBe('two')
  void load(3)
  expect(answer.value).toBeUndefined()
  waiting[3]!.fail(offline)
  await settle()
  expect([answer.value, failure.value, loading.value]).toEqual([undefined, offline.message, false])
})

test('`loadUnlessRunning` sends no second request while the same one is running', async () => {
  const { ask, waiting } = server<string>()
  const { loadUnlessRunning } = useLatest((id: number) => ask(id))
  const answers = [loadUnlessRunning(1), loadUnlessRunning(1)]
  waiting[0]!.answer('one')
  expect(await Promise.all(answers)).toEqual(['one', 'one'])
  void loadUnlessRunning(1)
  void loadUnlessRunning(2)
  expect(waiting.map(({ asked }) => asked)).toEqual([1, 1, 2])
})

test('loads again after a change, also a page that was still loading', async () => {
  const { ask, waiting } = server<Reply<number[]>>()
  const { rows } = useRows(ask, { of: 'action' })
  void useLatest(ask, { of: 'customer' }).load(1)
  reportChange('action')
  await new Promise(resolve => setTimeout(resolve, 100))
  waiting[0]!.answer({ code: 'SUCCESS', content: [1], count: 1 })
  await settle()
  waiting[2]!.answer({ code: 'SUCCESS', content: [2], count: 1 })
  await settle()
  expect([rows.value, waiting.length]).toEqual([[2], 3])
  reportChange('action', 'customer')
  reportChange('action')
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(waiting).toHaveLength(4)
  waiting[1]!.answer({ code: 'SUCCESS', content: [1], count: 1 })
  await settle()
  expect(waiting).toHaveLength(5)
})

test('shows answers and sends few requests, however frequent the changes are', async () => {
  const answering = (delay: number) =>
    vi.fn(() => new Promise<Reply<number[]>>(done => setTimeout(done, delay, { code: 'SUCCESS', content: [Date.now()], count: 1 })))
  const [askOne, askRows] = [answering(150), answering(150)]
  const one = useLatest(askOne, { of: 'customer' })
  const { rows } = useRows(askRows, { of: 'customer' })
  void one.load()
  const shown = { one: new Set(), rows: new Set() }
  for (let change = 0; change < 14; change++) {
    reportChange('customer')
    await new Promise(resolve => setTimeout(resolve, 70))
    shown.one.add(one.answer.value)
    shown.rows.add(rows.value[0])
  }
  expect(
    [shown.one.size, shown.rows.size].every(count => count > 3),
    'while changes go on',
  ).toBe(true)
  const last = Date.now()
  await new Promise(resolve => setTimeout(resolve, 400))
  expect([rows.value[0]! > last - 100, one.loading.value]).toEqual([true, false])
  expect(askOne.mock.calls.length).toBeLessThan(14)
  expect(askRows.mock.calls.length).toBeLessThan(10)
})

test('saves once at a time, and succeeds only if the server says so', async () => {
  const { ask, waiting } = server<Reply<number>>()
  const accepted = vi.fn()
  const { save, saving } = useSave(ask, accepted)
  const results = [save(), save()]
  expect(waiting).toHaveLength(1)
  waiting[0]!.answer({ code: 'FAIL', message: '该时段已约满', content: 0 })
  expect(await Promise.all(results)).toEqual([false, false])
  expect(error).toHaveBeenCalledWith('该时段已约满')

  const failed = save()
  waiting[1]!.fail(offline)
  expect([await failed, saving.value, accepted.mock.calls.length]).toEqual([false, false, 0])

  let leave = () => {}
  accepted.mockReturnValue(new Promise<void>(resolve => (leave = resolve)))
  const saved = save()
  waiting[2]!.answer({ code: 'SUCCESS', content: 1 })
  await settle()
  expect([saving.value, await save()]).toEqual([true, false])
  leave()
  expect(await saved).toBe(true)
})

test('while a save is running, the next record isn’t saved silently, and what follows is about the first one', async () => {
  const { ask, waiting } = server<Reply<number>>()
  const accepted = vi.fn()
  const { save } = useSave((id: number) => ask(id), accepted)
  const clock = vi.spyOn(performance, 'now').mockReturnValue(0)
  const first = save(1)
  clock.mockReturnValue(200)
  expect([await save(1), error.mock.calls.length]).toEqual([false, 0])
  clock.mockReturnValue(5000)
  expect(await save(2)).toBe(false)
  expect(error).toHaveBeenCalledWith('上一个操作还未完成，请稍候')
  clock.mockRestore()
  const reply = { code: 'SUCCESS', content: 0 }
  waiting[0]!.answer(reply)
  expect([await first, waiting.length, accepted.mock.calls]).toEqual([true, 1, [[reply, 1]]])
})

const page = (first: number, last: number, count = 45): Reply<number[]> => ({
  code: 'SUCCESS',
  content: Array.from({ length: last - first + 1 }, (_, place) => first + place),
  count,
})

test('requests a failed page again instead of skipping it', async () => {
  const { ask, waiting } = server<Reply<number[]>>()
  const { rows, state, failure, loadMore } = useRows(ask)
  const asked = () => (waiting.at(-1)!.asked as { pageNum: number }).pageNum
  expect([state.value, asked()]).toEqual(['loading', 1])
  waiting[0]!.answer(page(1, 20))
  await settle()
  void loadMore()
  void loadMore()
  expect([waiting.length, asked(), state.value]).toEqual([2, 2, 'loading-more'])
  waiting[1]!.fail(offline)
  await settle()
  expect([rows.value.length, state.value, failure.value]).toEqual([20, 'failed-more', offline.message])
  void loadMore()
  expect(asked()).toBe(2)
  waiting[2]!.answer(page(21, 40))
  await settle()
  void loadMore()
  waiting[3]!.answer(page(41, 45))
  await settle()
  expect([rows.value.length, rows.value[44], state.value]).toEqual([45, 45, 'end'])
})

test('loads as many rows again as before', async () => {
  const { ask, waiting } = server<Reply<number[]>>()
  const { rows, loadMore, refreshRendered } = useRows(ask)
  waiting[0]!.answer(page(1, 20))
  await settle()
  void loadMore()
  waiting[1]!.answer(page(21, 40))
  await settle()
  void refreshRendered()
  expect(waiting[2]!.asked).toEqual({ pageNum: 1, pageSize: 40 })
  waiting[2]!.answer(page(2, 41))
  await settle()
  expect([rows.value[0], rows.value.length]).toEqual([2, 40])
})

test('after a change, the visible rows are loaded again, and the others when they are scrolled to', async () => {
  const ids = Array.from({ length: 100 }, (_, index) => index)
  let version = 0
  const ask = vi.fn(async ({ pageNum, pageSize }: Paging) => {
    const content = ids.slice((pageNum - 1) * pageSize, pageNum * pageSize).map(id => ({ id, version }))
    return { code: 'SUCCESS', content, count: ids.length } as Reply<{ id: number; version: number }[]>
  })
  const { rows, loadMore, refreshRendered, keepFresh } = useRows(ask)
  await settle()
  for (let pages = 1; pages < 4; pages++) await loadMore()
  const show = (first: number, end: number) => keepFresh(rows.value.slice(first, end))
  const versions = (first: number, end: number) => [...new Set(rows.value.slice(first, end).map(row => row.version))]

  show(35, 45)
  version = 1
  ids.unshift(-1)
  ask.mockClear()
  await refreshRendered()
  expect(ask.mock.calls).toEqual([[{ pageNum: 2, pageSize: 23 }]])
  expect([versions(0, 20), versions(35, 45)]).toEqual([[0], [1]])

  show(0, 10)
  await settle()
  show(15, 25)
  await settle()
  expect(rows.value.slice(0, 30).map(({ id }) => id)).toEqual(ids.slice(0, 30))
  expect([versions(0, 30), ask.mock.calls.length]).toEqual([[1], 3])

  // On the server, the list has become much shorter.
  ids.splice(30)
  show(60, 70)
  await refreshRendered()
  await settle()
  expect(rows.value.length).toBe(30)
})

test("a new row at the top doesn't make the last row unreachable", async () => {
  const { ask, waiting } = server<Reply<number[]>>()
  const { rows, state, loadMore, refreshRendered } = useRows(ask)
  waiting[0]!.answer(page(1, 20, 20))
  await settle()
  void refreshRendered()
  waiting[1]!.answer(page(0, 19, 21))
  await settle()
  expect([rows.value.length, state.value]).toEqual([20, 'more'])
  void loadMore()
  expect(waiting[2]!.asked).toEqual({ pageNum: 2, pageSize: 20 })
  waiting[2]!.answer(page(20, 20, 21))
  await settle()
  void refreshRendered()
  expect(waiting[3]!.asked).toEqual({ pageNum: 1, pageSize: 40 })
})

test('no row is missing if a colleague removes one between two pages', async () => {
  const { ask, waiting } = server<Reply<number[]>>()
  const { rows, state, loadMore } = useRows(ask)
  waiting[0]!.answer(page(1, 20, 41))
  await settle()
  void loadMore()
  waiting[1]!.answer(page(22, 41, 40))
  await settle()
  expect(waiting[2]!.asked).toEqual({ pageNum: 1, pageSize: 40 })
  waiting[2]!.answer(page(2, 41, 40))
  await settle()
  expect([rows.value.length, rows.value[19], state.value, waiting.length]).toEqual([40, 21, 'end', 3])
})

test('removes the rows of an earlier query', async () => {
  const { ask, waiting } = server<Reply<number[]>>()
  const { rows, total, state, loadMore, refresh, load } = useRows(ask)
  waiting[0]!.answer(page(1, 20))
  await settle()

  void loadMore()
  void load()
  expect([state.value, rows.value.length, total.value]).toEqual(['reloading', 20, undefined])
  waiting[2]!.answer(page(101, 103, 3))
  waiting[1]!.answer(page(21, 40))
  await settle()
  expect([rows.value, state.value]).toEqual([[101, 102, 103], 'end'])

  void refresh()
  waiting[3]!.fail(offline)
  await settle()
  expect([rows.value.length, state.value, error.mock.calls]).toEqual([3, 'end', [[offline.message]]])

  void load()
  void refresh()
  waiting[5]!.answer({ ...page(1, 0), code: 'FAIL' })
  await settle()
  expect([rows.value, total.value, state.value], 'failed, not empty').toEqual([[], undefined, 'failed'])

  void refresh()
  waiting[6]!.answer(page(1, 0, 0))
  await settle()
  expect(state.value).toBe('empty')
})

test('a form closes when it is saved, and asks before it discards input', async () => {
  const { ask, waiting } = server<Reply<void>>()
  const close = vi.fn()
  const { draft, save, leave } = useForm({ start: () => ({ note: '' }), validate: ({ note }) => !note && '请输入备注', send: ask, close })
  expect([await save(), waiting.length, error.mock.calls]).toEqual([false, 0, [['请输入备注']]])
  draft.value.note = '节后复购'
  void save()
  waiting[0]!.fail(offline)
  await settle()
  expect([draft.value.note, close.mock.calls.length]).toEqual(['节后复购', 0])

  void leave()
  openModals()[0]!.answer(false)
  await settle()
  expect(close).not.toHaveBeenCalled()

  void save()
  expect(hideToast, 'the old error message').toHaveBeenCalledOnce()
  void leave()
  expect(openModals()).toHaveLength(1)
  waiting[1]!.answer({ code: 'SUCCESS', content: undefined })
  await settle()
  expect([close.mock.calls.length, openModals().length], 'the question is obsolete').toEqual([1, 0])
})

test('a slow form shows that it is loading, but not above a dialog that it has opened', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { save } = useForm({ start: () => ({}), send: server<Reply<void>>().ask })
  void save()
  await vi.advanceTimersByTimeAsync(1000)
  expect(visibleLoading()).toBeDefined()
  const lateDialog = addLayer({ close: () => {} })
  await vi.advanceTimersByTimeAsync(0)
  expect(visibleLoading(), 'above a dialog that opens later').toBeUndefined()
  removeLayer(lateDialog)

  const other = useForm({ start: () => ({}), send: server<Reply<void>>().ask })
  void other.save()
  const dialog = addLayer({ close: () => {} })
  onTestFinished(() => removeLayer(dialog))
  await vi.advanceTimersByTimeAsync(1000)
  expect(visibleLoading()).toBeUndefined()
})

test('going back cancels what a tap is loading, but never a change', async () => {
  stack.push({ id: 1 } as Page)
  onTestFinished(() => void stack.splice(0))
  const { ask, waiting } = server<Reply<void>>()
  const { save } = useSave(() => whileSaving(ask()))
  const saved = save()
  expect(cancelLoading()).toBe(false)

  const loaded = whileLoading(ask())
  showToast({ duration: 0 })
  expect(cancelLoading(), 'although a message has replaced the dialog').toBe(true)
  await expect(loaded).rejects.toBe(cancelled)
  expect(cancelLoading()).toBe(false)

  waiting[0]!.answer({ code: 'SUCCESS', content: undefined })
  expect(await saved).toBe(true)
})

test.each([
  ['while the latest record is loading', false],
  ['after it has loaded', true],
])('nothing is sent if the user discards the form %s', async (_, isLoaded) => {
  const [stored, saving] = [server<{ note: string }>(), server<Reply<void>>()]
  const close = vi.fn()
  const { draft, save, leave } = useForm({ start: () => ({ note: '' }), latest: () => stored.ask(), send: saving.ask, close })
  draft.value.note = '节后复购'
  const saved = save()
  void leave()
  if (isLoaded) stored.waiting[0]!.answer({ note: '' })
  await settle()
  openModals()[0]!.answer(true)
  expect([await saved, saving.waiting.length, close.mock.calls.length]).toEqual([false, 0, 1])
})

test('input typed during a save stays and is unsaved', async () => {
  const { ask, waiting } = server<Reply<void>>()
  const close = vi.fn()
  const { draft, save, isChanged } = useForm({ start: () => ({ note: '' }), send: ask, close })
  draft.value.note = '节后'
  void save()
  draft.value.note = '节后复购'
  waiting[0]!.answer({ code: 'SUCCESS', content: undefined })
  await settle()
  expect([waiting[0]!.asked, draft.value.note, isChanged(), close.mock.calls.length]).toEqual([{ note: '节后' }, '节后复购', true, 0])
  void save()
  waiting[1]!.answer({ code: 'SUCCESS', content: undefined })
  await settle()
  expect(close).toHaveBeenCalledOnce()
})

test('a form shows colleagues’ changes of what the user has not changed, and still closes after a save', async () => {
  const { ask, waiting } = server<Reply<void>>()
  const close = vi.fn()
  const stored = ref({ cash: 0, visits: 0 })
  const { draft, save, leave } = useForm({ start: () => stored.value, latest: async () => ({ cash: 0, visits: 40 }), send: ask, close })
  draft.value = { ...draft.value, cash: 30_000 }
  stored.value = { cash: 0, visits: 30 }
  await settle()
  expect(draft.value).toEqual({ cash: 30_000, visits: 30 })
  void save()
  await settle()
  void leave()
  stored.value = { cash: 30_000, visits: 50 }
  await settle()
  expect(openModals(), 'the question waits for the answer').toHaveLength(1)
  expect([waiting[0]!.asked, draft.value]).toEqual([
    { cash: 30_000, visits: 40 },
    { cash: 30_000, visits: 50 },
  ])
  waiting[0]!.answer({ code: 'SUCCESS', content: undefined })
  await settle()
  expect(close).toHaveBeenCalledOnce()
})

test.each([true, false])('an answer that is put back after an interruption is saved (request arrived: %s)', async hasArrived => {
  const { ask, waiting } = server<Reply<void>>()
  const stored = ref({ allergy: '有', skin: '干' })
  const { draft, save } = useForm({ start: () => stored.value, send: ask })
  draft.value.allergy = '没有'
  void save()
  waiting[0]!.fail(offline)
  await settle()
  draft.value.allergy = '有'
  stored.value = { allergy: hasArrived ? '没有' : '有', skin: '油' }
  await settle()
  void save()
  expect(waiting[1]!.asked).toEqual({ allergy: '有', skin: '油' })
})

test.each([
  [{ code: 'FAIL', message: '该时段已约满' }, '该时段已约满'],
  [{ code: 'SUCCESS', success: false, message: '该时段已约满' }, '该时段已约满'],
  [{ code: 'SUCCESS', message: '操作成功', content: null }, '加载失败'],
  [new TypeError('x is undefined'), '加载失败'],
  [undefined, '加载失败'],
])('%o is shown as "%s"', (reason, text) => expect(failureText(reason, '加载失败')).toBe(text))

test('shows a failure once, with a default text if it has no message, and nothing if the session has ended', async () => {
  for (const reason of [offline, { code: 'FAIL' }, sessionOver]) await showFailure(Promise.reject(reason))
  expect(error.mock.calls).toEqual([[offline.message], ['当前操作请求失败，请联系Quorvia工作人员后再试']])
})
