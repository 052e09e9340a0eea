// @vitest-environment happy-dom
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { openModals } from '@/runtime/dialogs'
import { addLayer, removeLayer } from '@/runtime/layers'
import { stack, type Page } from '@/runtime/stack'
import { provideServices } from '../services'
import { startCore } from '../test-core'
import { write } from './calls'
import { noAnswer } from './failure'
import { sendIrrevocable } from './send-irrevocable'
import { confirmRequestIds } from './send-once'

const save = write<{ text: string }>('PATCH /log', { changes: 'log' })
/** How many of the next requests get no response. */
let lost: number
let core: ReturnType<typeof startCore>
const ids = () => core.sent.map(({ query }) => query.requestId)

beforeEach(() => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  core = startCore(({ query }) => {
    if (lost-- > 0) throw new TypeError('connection reset')
    return { body: { code: 'SUCCESS', content: null, requestId: query.requestId } }
  })
  provideServices(core)
  confirmRequestIds(true)
})

test('a change is sent again with the same id until there is an answer, and nobody notices', async () => {
  lost = 4
  const saved = save({ text: '一' })
  await vi.advanceTimersByTimeAsync(7000)
  expect([(await saved).code, core.sent.length, new Set(ids()).size, openModals().length]).toEqual(['SUCCESS', 5, 1, 0])
})

test('the user decides whether to go on; after 取消, the message says where to look, and the next change is a new one', async () => {
  lost = 10
  const saved = save({ text: '一' })
  await vi.advanceTimersByTimeAsync(7000)
  openModals()[0]!.answer(true)
  await vi.advanceTimersByTimeAsync(7000)
  expect(new Set(ids()).size).toBe(1)
  openModals()[0]!.answer(false)
  await expect(saved).rejects.toMatchObject({ message: expect.stringContaining('请先查看服务日志') })
  await save({ text: '一' })
  expect(new Set(ids()).size).toBe(2)
})

test('a gift that is given again after 取消 is given once, unless the user wants to give another one', async () => {
  const sendGift = write<{ text: string }>('POST /gift', { changes: 'invitation' })
  const give = () => sendIrrevocable(['gift'], id => sendGift({ text: '一' }, undefined, id), '再赠送一次')
  for (const isAnotherWanted of [false, true]) {
    core.sent.length = 0
    lost = 5
    const unanswered = expect(give()).rejects.toMatchObject({ message: expect.stringContaining('请先查看礼品余量') })
    await vi.advanceTimersByTimeAsync(7000)
    openModals()[0]!.answer(false)
    await unanswered
    const given = give()
    await vi.advanceTimersByTimeAsync(0)
    openModals()[0]!.answer(isAnotherWanted)
    await given
    expect(new Set(ids()).size).toBe(isAnotherWanted ? 2 : 1)
  }

  lost = 1
  const offline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  await expect(give()).rejects.toBe(noAnswer)
  offline.mockRestore()
  await give()
  expect(openModals(), 'nothing was sent without a connection').toHaveLength(0)
})

test('nobody is asked about a request that could undo a colleague’s change later, or after the phone has been asleep', async () => {
  lost = 5
  const replace = write<{ text: string }>('PUT /log', { changes: 'log', isReplacement: true })
  const replaced = expect(replace({ text: '一' })).rejects.toMatchObject({ message: expect.stringContaining('请先查看服务日志') })
  await vi.advanceTimersByTimeAsync(7000)
  await replaced
  expect([core.sent.length, openModals().length]).toEqual([5, 0])

  lost = 3
  const asleep = expect(replace({ text: '一' })).rejects.toMatchObject({ message: expect.stringContaining('请先查看服务日志') })
  await vi.advanceTimersByTimeAsync(500)
  vi.setSystemTime(Date.now() + 60_000)
  await vi.advanceTimersByTimeAsync(7000)
  await asleep
  expect(core.sent).toHaveLength(7)
})

test('a change goes on by itself when the phone is online again', async () => {
  lost = 5
  const saved = save({ text: '一' })
  await vi.advanceTimersByTimeAsync(7000)
  expect(openModals()).toHaveLength(1)
  dispatchEvent(new Event('online'))
  expect((await saved).code).toBe('SUCCESS')
  expect(openModals()).toHaveLength(0)
})

test('nothing is repeated without a connection, or if the server doesn’t recognise ids', async () => {
  lost = 3
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValueOnce(false)
  await expect(save({ text: '一' })).rejects.toBe(noAnswer)
  confirmRequestIds(false)
  await expect(save({ text: '一' })).rejects.toMatchObject({ message: expect.stringContaining('请先查看服务日志') })
  await expect(write('POST /captcha/check')({}), 'nothing to look at').rejects.toEqual(noAnswer)
  expect(core.sent).toHaveLength(3)
})

test.each(['sheet', 'page'])('a change isn’t repeated after its %s has closed', async place => {
  const page = { id: 1 } as Page
  stack.push(page)
  onTestFinished(() => void stack.splice(0))
  const sheet = addLayer({ page, close: () => undefined })
  lost = 2
  const saved = save({ text: '一' })
  const failed = expect(saved).rejects.toMatchObject({ message: expect.stringContaining('请先查看服务日志') })
  await vi.advanceTimersByTimeAsync(500)
  if (place === 'sheet') removeLayer(sheet)
  else stack.pop()
  await vi.advanceTimersByTimeAsync(7000)
  await failed
  expect([core.sent.length, openModals().length]).toEqual([2, 0])
})

test('a change isn’t repeated after a newer one of the same record', async () => {
  lost = 2
  const older = expect(save({ text: '一' })).rejects.toMatchObject({ message: expect.stringContaining('请先查看服务日志') })
  await vi.advanceTimersByTimeAsync(500)
  await save({ text: '二' })
  await vi.advanceTimersByTimeAsync(7000)
  await older
  expect(core.sent.map(({ body }) => body.text)).toEqual(['一', '一', '二'])
})

test('after the user has left the page, the message about a failed change says that it is about something earlier', async () => {
  stack.push({ id: 1 } as Page)
  onTestFinished(() => void stack.splice(0))
  provideServices(
    startCore(async () => {
      stack.push({ id: 2 } as Page)
      return { body: { code: 'REFUSED', message: '已被同事修改', content: null } }
    }),
  )
  expect((await save({ text: '一' })).message).toBe('离开前的操作：已被同事修改')
})

test('an error of the server is reported at once', async () => {
  let status = 500
  core = startCore(() => ({ status, body: { message: '出错' } }))
  provideServices(core)
  confirmRequestIds(true)
  await expect(save({ text: '一' })).rejects.toMatchObject({ message: '当前网络异常' })
  status = 503
  void save({ text: '一' }).catch(() => undefined)
  await vi.advanceTimersByTimeAsync(1000)
  expect(core.sent.length).toBeGreaterThan(2)
})
