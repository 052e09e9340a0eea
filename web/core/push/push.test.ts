import { expect, test } from 'vitest'
import { readPush } from './push'

const extra = { title: '待办', content: '内容', module: 'TODO', ext: { type: 'TODO_ACTION' } }
const event = Object.assign(new Event('receivenotification'), { data: { title: '标题', text: '正文', extra, from: 0 } })

test.each<[string, unknown, object | undefined]>([
  ['the event of the phone app', event, { title: '标题', text: '正文', extra, opensAtOnce: false }],
  [
    'nested JSON texts',
    JSON.stringify({ extra: JSON.stringify(extra), from: '1' }),
    { title: '待办', text: '内容', extra, opensAtOnce: true },
  ],
  ['a quoted text', { text: '"有新的待办"', extra: {} }, { title: '', text: '有新的待办', extra: {}, opensAtOnce: false }],
  [
    'a notification without a record',
    { title: '标题', text: '""', extra: 'hello' },
    { title: '标题', text: '""', extra: undefined, opensAtOnce: false },
  ],
  ['no JSON', 'hello', undefined],
])('%s', (_, input, push) => {
  expect(readPush(input)).toEqual(push)
})
