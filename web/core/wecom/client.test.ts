// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { startCore } from '../test-core'
import { createWecomClient } from './client'
import type { WecomAnswer, WecomInterface } from './interface'

const sign = { corpid: 'c', agentid: 'a', timestamp: 1, nonceStr: 'n', signature: 's', agentSignature: 't' }

/**
 * Creates a client for a simulated WeCom app, which answers each function with its entry in `answers`. Functions without an entry never
 * answer.
 */
function openClient(answers: Record<string, WecomAnswer>, allowed = ['getContext', 'sendChatMessage']) {
  vi.useFakeTimers()
  let isReachable = true
  window.wx = {
    config: () => {},
    ready: done => done(),
    error: () => {},
    agentConfig: ({ success }) => success?.({ errMsg: 'agentConfig:ok' }),
    checkJsApi: ({ success }) =>
      success?.({ errMsg: 'checkJsApi:ok', checkResult: JSON.stringify(Object.fromEntries(allowed.map(name => [name, true]))) }),
    invoke: (name, _, answer) => void (answers[name] && answer(answers[name])),
  } satisfies WecomInterface
  const { request, sent } = startCore(() => ({ status: isReachable ? 200 : 500, body: { code: 'SUCCESS', content: sign } }))
  return { ...createWecomClient(request), sent, setReachable: (now: boolean) => (isReachable = now) }
}

const message = { msgtype: 'text', text: { content: '您好' }, enterChat: false }

test('every call ends: with its answer, or with the reason of its failure', async () => {
  const { ask } = openClient({
    getContext: { err_msg: 'getContext:ok', entry: 'single_chat_tools' },
    sendChatMessage: { err_msg: 'sendChatMessage:cancel' },
  })
  expect(await ask('getContext', {})).toMatchObject({ entry: 'single_chat_tools' })
  await expect(ask('sendChatMessage', message)).rejects.toMatchObject({ code: 'cancelled by user' })
  await expect(ask('openUserProfile', {})).rejects.toMatchObject({ code: 'not allowed' })

  const silent = openClient({})
  const asked = expect(silent.ask('getContext', {})).rejects.toMatchObject({ code: 'no answer', message: '企业微信没有响应，请重试' })
  await vi.runAllTimersAsync()
  await asked
})

test('an answer that comes after the time limit can still be read', async () => {
  const { ask } = openClient({})
  window.wx!.invoke = (_name, _args, answer) => void setTimeout(answer, 60_000, { err_msg: 'sendChatMessage:ok' })
  const reason = ask('sendChatMessage', message).catch(failure => failure)
  await vi.advanceTimersByTimeAsync(30_000)
  const { lateAnswer } = await reason
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await lateAnswer).toMatchObject({ err_msg: 'sendChatMessage:ok' })
})

test('a page that could not be introduced is introduced again at the next call', async () => {
  const { ask, sent, setReachable } = openClient({ getContext: { err_msg: 'getContext:ok' } })
  setReachable(false)
  await expect(ask('getContext', {})).rejects.toBeTruthy()
  setReachable(true)
  await Promise.all([ask('getContext', {}), ask('getContext', {})])
  expect(sent).toHaveLength(2)
})
