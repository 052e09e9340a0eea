// @vitest-environment happy-dom
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { openModals } from '@/runtime/dialogs'
import { provideServices } from '../services'
import { startCore } from '../test-core'
import { write } from './calls'
import { noAnswer } from './failure'
import { confirmRequestIds } from './send-once'

const save = write<{ text: string }>('PATCH /log', { changes: 'log' })
/** Number of the next requests whose responses are lost. */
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
