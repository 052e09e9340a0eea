import { beforeEach, expect, test } from 'vitest'
import type { RequestOptions } from './client'
import { write } from './calls'
import { noAnswer, timedOut } from './failure'
import { confirmRequestIds, forgetLostChanges } from './send-once'
import { provideStandIns } from '../test-services'

const remind = write<{ to: string }>('POST /reminder', { changes: 'log' })
const save = write<{ text: string }>('PATCH /log', { changes: 'log' })
/** Names of the failures that the next requests have, and the ids of all requests. */
let failures: unknown[]
let ids: string[]

beforeEach(() => {
  failures = []
  ids = []
  provideStandIns({
    async request({ identity }: RequestOptions) {
      const { requestId } = identity!
      ids.push(requestId)
      const failure = failures.shift()
      if (failure) throw failure
      return { code: 'SUCCESS', requestId }
    },
  })
})

test('a change keeps its id until it is answered, also if the user tries again', async () => {
  failures = [noAnswer, noAnswer, timedOut]
  await expect(remind({ to: '苏晚晴' })).rejects.toBe(noAnswer)
  await expect(remind({ to: '苏晚晴' })).rejects.toBe(timedOut)
  await remind({ to: '苏晚晴' })
  expect([ids.length, new Set(ids).size]).toEqual([4, 1])
  await remind({ to: '苏晚晴' })
  expect(new Set(ids).size).toBe(2)
})

test.each([[[noAnswer, noAnswer]], [[noAnswer, noAnswer, noAnswer, noAnswer]]])(
  'a lost change is made again if the same subject has been changed since, also if that response was lost',
  async failed => {
    failures = failed
    await expect(save({ text: '一' })).rejects.toBe(noAnswer)
    await save({ text: '二' }).catch(() => undefined)
    await save({ text: '一' })
    expect(new Set(ids).size).toBe(3)
  },
)

test('after a colleague’s change, only a change that the colleague can’t have undone keeps its id', async () => {
  const add = write<{ text: string }>('POST /result', { changes: 'log', isFinal: true })
  for (const change of [save, add]) {
    failures = [noAnswer, noAnswer]
    await expect(change({ text: '一' })).rejects.toBe(noAnswer)
    forgetLostChanges('log')
    await change({ text: '一' })
  }
  expect([ids.length, new Set(ids).size]).toEqual([6, 3])
})

test('nothing is repeated, and the user is told where to look, if the server doesn’t recognise ids', async () => {
  confirmRequestIds(false)
  failures = [noAnswer, noAnswer]
  await expect(save({ text: '一' })).rejects.toMatchObject({ message: expect.stringContaining('请先查看服务日志') })
  await expect(write('POST /captcha/check')({}), 'nothing to look at').rejects.toEqual(noAnswer)
  expect(ids).toHaveLength(2)
})
