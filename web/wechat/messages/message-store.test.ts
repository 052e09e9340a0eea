import { expect, test } from 'vitest'
import type { ChatMessage } from '@/core/records/wechat'
import { createMessageStore, type MessageStore } from './message-store'

const received = (id: number, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id,
  msgType: 'TEXT',
  content: `${id}`,
  sendTime: id * 1000,
  ...more,
})
const sent = (content: string, sendTime = 50_000) => ({ msgType: 'TEXT', content, sendTime, userId: 7 })

/** Each message as its text, with its state behind it. */
const shown = ({ rows }: MessageStore) =>
  rows.value.map(({ message: { content, isSend, isRevok }, state }) =>
    [content, state, isSend === 'N' && 'N', isRevok === 'Y' && 'revoked'].filter(Boolean).join(' '),
  )

test.each<[string, (store: MessageStore) => unknown, string[]]>([
  [
    'pages that overlap',
    store => (store.addReceived([received(4), received(3)]), store.addReceived([received(3), received(2)])),
    ['2', '3', '4'],
  ],
  ['a live message twice, and one that comes late', store => [5, 5, 4].map(id => store.addReceived([received(id)])), ['4', '5']],
  [
    'being sent',
    store => (store.addReceived([received(1)]), store.addOutgoing(sent('a')), store.addReceived([received(60)])),
    ['1', 'a sending', '60'],
  ],
  [
    'written while the clock is behind',
    store => (store.addReceived([received(60)]), store.addOutgoing(sent('a')), store.addOutgoing(sent('b', 49_000))),
    ['60', 'a sending', 'b sending'],
  ],
  ['accepted', store => store.markAccepted(store.addOutgoing(sent('a')), { id: 9, isSend: 'Y' }), ['a']],
  ['accepted, but not delivered', store => store.markAccepted(store.addOutgoing(sent('a')), { id: 9, isSend: 'N' }), ['a N']],
  [
    'the event about a message comes before the response',
    store => {
      const key = store.addOutgoing(sent('a'))
      store.addReceived([{ id: 9, ...sent('a', 50_700) }])
      store.markAccepted(key, { id: 9, isSend: 'Y' })
    },
    ['a'],
  ],
  [
    'the response was lost, and the next page contains the message',
    store => {
      store.markFailed(store.addOutgoing(sent('a')))
      store.addReceived([received(1), { id: 9, ...sent('a') }])
    },
    ['1', 'a'],
  ],
  [
    'the same text twice: each arrives by itself',
    store => {
      const first = store.addOutgoing(sent('好的'))
      store.addOutgoing(sent('好的', 51_000))
      store.markAccepted(first, { id: 9, isSend: 'Y' })
      store.addReceived([{ id: 9, ...sent('好的') }])
    },
    ['好的', '好的 sending'],
  ],
  [
    'the same text days ago is another message',
    store => {
      store.addReceived([{ id: 9, ...sent('好的', -1e9) }])
      store.markFailed(store.addOutgoing(sent('好的')))
    },
    ['好的', '好的 failed'],
  ],
  [
    'an outdated version changes nothing',
    store => {
      store.addReceived([received(1, { isSend: 'Y', isRevok: 'Y', sendTime: 9000 })])
      store.addReceived([received(1, { isSend: 'N' }), received(2)])
    },
    ['2', '1 revoked'],
  ],
  ['a gap', store => (store.addReceived([received(1)]), store.addOutgoing(sent('a')), store.replace([received(30)])), ['30', 'a sending']],
])('%s', (_, happens, expected) => {
  const store = createMessageStore()
  happens(store)
  expect(shown(store)).toEqual(expected)
})

test('a message that is received again unchanged is not rendered again', () => {
  const store = createMessageStore()
  store.addReceived([received(1, { user: { id: 1 } })])
  const [before] = store.received.value
  store.addReceived([received(1, { user: { id: 1 } })])
  expect(store.received.value[0]).toBe(before)
})
