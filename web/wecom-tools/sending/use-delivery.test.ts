// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { provideStandIns } from '@/core/test-services'
import { unanswered } from '@/core/wecom/failure'
import { useDelivery } from './use-delivery'

const greeting = { key: 'greeting', content: { kind: 'text' as const, text: '您好' } }

/** Sends a message with a client that doesn't answer in time. Returns the states of the message, before and after its late answer. */
async function sendWithLateAnswer(lateAnswer?: Promise<unknown>) {
  provideStandIns({
    metadata: { get: async () => ({}) },
    message: { showToast: () => undefined },
    wecom: { ask: () => Promise.reject({ ...unanswered, lateAnswer }) },
  })
  const { states, deliver } = useDelivery()
  await deliver([greeting])
  const atFirst = states.value.greeting
  await new Promise(resolve => setTimeout(resolve, 30))
  return [atFirst, states.value.greeting]
}

const later = () => new Promise(resolve => setTimeout(resolve, 10))

test('a message without an answer is unclear until WeCom answers', async () => {
  expect(await sendWithLateAnswer(later())).toEqual(['unknown', 'sent'])
  expect(await sendWithLateAnswer(later().then(() => Promise.reject({})))).toEqual(['unknown', 'unsent'])
  expect(await sendWithLateAnswer(new Promise(() => undefined))).toEqual(['unknown', 'unknown'])
  // Simulates a message that has never reached WeCom.
  expect(await sendWithLateAnswer()).toEqual(['unsent', 'unsent'])
})
