/*
 * Runs short sequences of store calls, each on a fresh store, and compares the resulting rows as
 * strings, so order, delivery state and duplicates are checked together.
 */
import { expect, test } from 'vitest'
import type { ChatMessage } from '@/core/records/wechat'
import { createMessageStore, type MessageStore } from './message-store'

/**
 * The id also sets the time, so 1 to 49 sort before the default time of `ours`, and 60 after it.
 */
const hers = (id: number, more: Partial<ChatMessage> = {}): ChatMessage => ({ id, msgType: 'TEXT', content: `${id}`, sendTime: id * 1000, ...more })
const ours = (content: string, sendTime = 50_000) => ({ msgType: 'TEXT', content, sendTime, userId: 7 })

/** Each message as its text, with its state behind it. */
const shown = ({ rows }: MessageStore) => rows.value.map(({ message: { content, isSend, isRevok }, state }) =>
  [content, state, isSend === 'N' && 'N', isRevok === 'Y' && 'revoked'].filter(Boolean).join(' '))

test.each<[string, (store: MessageStore) => unknown, string[]]>([
  ['pages that overlap', store => (store.take([hers(4), hers(3)]), store.take([hers(3), hers(2)])), ['2', '3', '4']],
  ['a live message twice, and one that comes late', store => [5, 5, 4].map(id => store.take([hers(id)])), ['4', '5']],
  ['on its way', store => (store.take([hers(1)]), store.begin(ours('a')), store.take([hers(60)])), ['1', 'a sending', '60']],
  ['written while the clock is behind', store => (store.take([hers(60)]), store.begin(ours('a')), store.begin(ours('b', 49_000))), ['60', 'a sending', 'b sending']],
  ['answered', store => store.settle(store.begin(ours('a')), { id: 9, isSend: 'Y' }), ['a']],
  ['not got through to her', store => store.settle(store.begin(ours('a')), { id: 9, isSend: 'N' }), ['a N']],
  ['the server tells of it before it answers', store => {
    // The copy is 700 ms later, within the minute that still counts as the same message, so `take`
    // drops the outgoing one. `settle` then finds it by id among the kept ones instead of adding a
    // second.
    const key = store.begin(ours('a'))
    store.take([{ id: 9, ...ours('a', 50_700) }])
    store.settle(key, { id: 9, isSend: 'Y' })
  }, ['a']],
  ['its answer was lost, and it stands in the next page', store => {
    store.fail(store.begin(ours('a')))
    store.take([hers(1), { id: 9, ...ours('a') }])
  }, ['1', 'a']],
  ['the same text twice: each arrives by itself', store => {
    // Both texts lie within a minute of the copy that arrives. Since id 9 is already kept by then,
    // the copy isn't matched against the second message, which goes on waiting.
    const first = store.begin(ours('好的'))
    store.begin(ours('好的', 51_000))
    store.settle(first, { id: 9, isSend: 'Y' })
    store.take([{ id: 9, ...ours('好的') }])
  }, ['好的', '好的 sending']],
  ['the same text days ago is another message', store => {
    store.take([{ id: 9, ...ours('好的', -1e9) }])
    store.fail(store.begin(ours('好的')))
  }, ['好的', '好的 failed']],
  ['an old answer does not undo what has happened since', store => {
    // Merging keeps the later time, 9000 rather than 1000, so the message stays behind id 2 at
    // 2000.
    store.take([hers(1, { isSend: 'Y', isRevok: 'Y', sendTime: 9000 })])
    store.take([hers(1, { isSend: 'N' }), hers(2)])
  }, ['2', '1 revoked']],
  ['a gap', store => (store.take([hers(1)]), store.begin(ours('a')), store.replace([hers(30)])), ['30', 'a sending']],
])('%s', (_, happens, expected) => {
  const store = createMessageStore()
  happens(store)
  expect(shown(store)).toEqual(expected)
})

test('a message that comes again as it was is not drawn again', () => {
  const store = createMessageStore()
  store.take([hers(1, { user: { id: 1 } })])
  const [before] = store.kept.value
  store.take([hers(1, { user: { id: 1 } })])
  // Identity matters because rows are cached by message object. The equal but newly created `user`
  // doesn't count as a change.
  expect(store.kept.value[0]).toBe(before)
})
