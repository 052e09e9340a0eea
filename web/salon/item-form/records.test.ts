import { beforeEach, describe, expect, it } from 'vitest'
import type { Environment } from '@/core/environment'
import type { ProfileItem } from '@/core/records/profile'
import type { LogItem } from '@/core/records/service-log'
import { provideServices } from '@/core/services'
import { answerText, cutDecimals, findFault } from './items'
import { readLogItem, writeLogItem } from './log-items'
import { findReplacedAnswers, isAnswerChanged, readProfileItem, writeContent, writeProfile } from './profile-items'

beforeEach(() => provideServices({ environment: { sourceUrl: 'https://pictures.example' } as Environment }))

const options = [{ value: '1', option: '干性' }, { value: '2', option: '油性' }, { option: '敏感' }]
const faces = [
  { value: 'l', imgSrc: 'left.png' },
  { value: 'r', imgSrc: 'right.png' },
]
const inputText = [{ key: 'text', value: '每天睡\n' }, { key: 'input' }, { key: 'text', value: '小时，喝水' }, { key: 'input' }] as const

describe('an item of a customer’s profile', () => {
  const item = (type: ProfileItem['type'], more: Partial<ProfileItem> = {}): ProfileItem => ({
    profileItemId: 1,
    title: '肤质',
    type,
    options,
    inputText: [...inputText],
    ...more,
  })

  it.each<[ProfileItem['type'], ProfileItem['content'], string[]]>([
    ['TEXT', ['容易过敏'], ['容易过敏']],
    ['NUMBER', [12], ['12']],
    ['RADIO', ['2'], ['2']],
    ['CHECKBOX', ['gone', '2', '1'], ['gone', '2', '1']],
    ['DATE', ['2026-03-09'], ['2026-03-09']],
    ['DATE_TIME', ['2026/3/9 8:05'], ['2026-03-09 08:05']],
    ['TIME', ['08:05'], ['08:05']],
    ['TIME', ['noon'], []],
    ['IMG', ['a.png'], ['a.png']],
    ['SIGN', ['sign.png'], ['sign.png']],
    ['TEXT_INPUT', [{ id: 3, name: '两升' }], ['', '', '', '两升']],
    ['CUSTOMER_ATTRIBUTE', [], []],
  ])('%s %j is written back unchanged', (type, content, answer) => {
    const read = readProfileItem(item(type, { content }))
    expect(read.answer).toEqual(answer)
    expect(writeContent(read)).toEqual(content)
  })

  it.each<[ProfileItem['type'], string[], ProfileItem['content']]>([
    ['TEXT', [], []],
    ['CHECKBOX', ['敏感', '1', 'gone'], ['1', '敏感']],
    ['CHECKBOX_IMG', ['2', 'gone', '1'], ['2', '1']],
    ['IMG', ['a.png', 'https://other.example/b.png'], ['https://pictures.example/a.png', 'https://other.example/b.png']],
    ['TEXT_INPUT', ['', '#填空#', '', '两升'], [{ id: 3, name: '两升' }]],
  ])('%s answered with %j', (type, answer, content) => {
    expect(writeContent({ ...readProfileItem(item(type, { content: ['9'] })), answer })).toEqual(content)
  })

  it('keeps every example picture, marked or not', () => {
    const stored = item('EXAMPLE_IMG', { options: faces, content: [{ value: 'r', imgSrc: 'marked.png' }] })
    const read = readProfileItem(stored)
    expect(read.answer).toEqual(['', 'marked.png'])
    expect(writeContent({ ...read, answer: ['new.png', 'marked.png'] })).toEqual([
      { value: 'l', imgSrc: 'new.png' },
      { value: 'r', imgSrc: 'marked.png' },
    ])
    expect(writeContent(readProfileItem({ ...stored, content: undefined }))).toEqual(faces)
  })

  it.each<[ProfileItem['type'], string[], string[], string[], boolean]>([
    ['TEXT', [], ['花粉'], ['精油'], true],
    ['TEXT', [], ['花粉'], ['精油、花粉'], false],
    ['TEXT', ['花粉'], [], ['精油'], false],
    ['RADIO', [], ['有'], ['没有'], true],
    ['CHECKBOX', ['1'], ['1', '2'], ['1', '2', '敏感'], false],
  ])('%s %j that others have changed to %j, and the user to %j, needs a question: %s', (type, before, now, typed, isReplaced) => {
    const read = { ...readProfileItem(item(type, { content: before })), answer: typed }
    expect(findReplacedAnswers([read], [item(type, { content: now })])).toHaveLength(isReplaced ? 1 : 0)
  })

  it('is asked about only if two have drawn on the same picture', () => {
    const read = readProfileItem(item('EXAMPLE_IMG', { options: faces }))
    const latest = [item('EXAMPLE_IMG', { options: faces, content: [faces[0]!, { value: 'r', imgSrc: 'theirs.png' }] })]
    expect(findReplacedAnswers([{ ...read, answer: ['mine.png', ''] }], latest)).toHaveLength(0)
    expect(findReplacedAnswers([{ ...read, answer: ['', 'mine.png'] }], latest)).toHaveLength(1)
  })

  it('is sent only if its answer was changed, so that changes by others aren’t lost', () => {
    const items = [
      item('TEXT', { id: 7, content: ['x'] }),
      item('TEXT', { id: 8, content: ['y'] }),
      item('RADIO', { id: 9, content: ['gone'] }),
      item('TEXT'),
      item('EXAMPLE_IMG', { options: faces }),
    ].map(each => readProfileItem(each))
    items[0]!.answer = []
    expect(
      writeProfile(items.filter(isAnswerChanged), { profileSetId: 3, shopId: 5, isScan: 'N' }).map(({ id, content }) => [id, content]),
    ).toEqual([[7, []]])
  })

  it('keeps a drawing that a colleague has made on another picture in the meantime', () => {
    const marks = (...paths: string[]) => faces.map(({ value }, place) => ({ value, imgSrc: paths[place]! }))
    const stored = item('EXAMPLE_IMG', { options: faces, content: marks('left.png', 'old.png') })
    const read = { ...readProfileItem(stored), answer: ['mine.png', 'old.png'] }
    const latest = [{ ...stored, id: 7, content: marks('theirs.png', 'theirs too.png') }]
    const [written] = writeProfile([read], { profileSetId: 3, isScan: 'N', latest })
    expect(written).toMatchObject({ id: 7, content: marks('mine.png', 'theirs too.png') })
  })

  it('only accepts text styles from the merchant', () => {
    const css = { color: 'red', 'font-size': '20px', position: 'fixed', background: 'url(//x)' }
    expect(readProfileItem(item('ATTRIBUTE', { css }))).toMatchObject({ look: { color: 'red', fontSize: '20px' } })
  })
})

describe('an item of a service log', () => {
  const item = (type: LogItem['type'], more: Partial<LogItem> = {}): LogItem => ({ type, title: '重点', ...more })

  it.each<[LogItem, string[]]>([
    [item('text', { value: '泛红' }), ['泛红']],
    [item('radio', { options: ['干', '油'], value: '油' }), ['油']],
    [item('checkbox', { options: ['干', '油'], value: '["油","干"]' }), ['油', '干']],
    [item('checkbox', { options: ['干', '油'], value: '油,干' }), []],
    [item('img', { value: '["a.png"]' }), ['a.png']],
    [item('SIGN', { value: '[null]' }), []],
    [item('date', { format: 'day', value: '2026/03/09' }), ['2026-03-09']],
    [item('date', { format: 'time', value: '09:30:00' }), ['09:30:00']],
    [item('date', { value: '2026/03/09 10:00' }), ['2026-03-09 10:00:00']],
    [item('TEXT_INPUT', { inputText: [...inputText], value: '[{"id":1,"name":"八"}]' }), ['', '八', '', '']],
    [item('EXAMPLE_IMG', { options: faces, value: '[{"value":"l","imgSrc":"m.png"}]' }), ['m.png', '']],
  ])('%j is written back unchanged', (stored, answer) => {
    const read = readLogItem(stored)
    expect(read.answer).toEqual(answer)
    expect(writeLogItem(read)).toEqual(stored)
  })

  it.each<[LogItem, string[], string]>([
    [item('checkbox', { options: ['干', '油'] }), ['油', '干'], '["干","油"]'],
    [item('checkbox', { options: ['干', '油'], value: '["油"]' }), [], ''],
    [item('img', { value: '["a.png"]' }), [], ''],
    [item('date', { format: 'day' }), ['2026-03-09'], '2026/03/09'],
    [item('date'), ['2026-03-09 10:00:00'], '2026/03/09 10:00'],
    [item('date', { format: 'time' }), ['09:30:00'], expect.stringMatching(/^\d{4}-\d\d-\d\d 09:30:00$/)],
    [item('TEXT_INPUT', { inputText: [...inputText] }), ['', '八', '', ''], '[{"id":1,"name":"八"}]'],
  ])('%j answered with %j', (stored, answer, value) => {
    expect(writeLogItem({ ...readLogItem(stored), answer }).value).toEqual(value)
  })
})

it.each([
  ['上海', '上海'],
  ['["徐汇","静安"]', '徐汇、静安'],
])('the answer %j of an unknown type is shown as a text and written back unchanged', (value, text) => {
  const item = readLogItem({ type: 'LOCATION' as LogItem['type'], title: '地点', value })
  expect(answerText(item)).toBe(text)
  expect(writeLogItem(item)).toEqual(item.stored)
})

it('finds required items without an answer, and invalid numbers', () => {
  const required = { title: '签名', isRequired: 'Y', profileItemId: 1 } as const
  const heading = readProfileItem({ ...required, type: 'ATTRIBUTE' })
  const fault = (...items: Parameters<typeof findFault>[0]) => findFault([heading, ...items])?.text
  expect(fault()).toBeUndefined()
  expect(fault(readProfileItem({ ...required, type: 'SIGN' }))).toBe('签名 还没有选择噢')
  expect(fault(readProfileItem({ ...required, type: 'TEXT' }))).toBe('签名 还没有填写噢')
  expect(fault(readLogItem({ type: 'img', title: '照片', required: true, value: '[]' }))).toBe('照片是必填项')
  expect(
    fault(
      readLogItem({ type: 'TEXT_INPUT', title: '建议', required: true, inputText: [...inputText], value: '[{"id":1,"name":"#填空#"}]' }),
    ),
  ).toBe('建议是必填项')
  expect(fault(readLogItem({ type: 'number', title: '体重', value: 'abc' }))).toBe('体重项填写的必须是数字')
})

it('shows the labels of chosen options', () => {
  const item = { profileItemId: 1, title: '肤质', type: 'CHECKBOX', options } as const
  expect(answerText(readProfileItem({ ...item, options: [...options], content: ['敏感', '1'] }))).toBe('干性、敏感')
  expect(answerText(readProfileItem({ ...item, options: [...options], content: ['gone'] }))).toBe('--')
})

it.each([
  ['12345678.123', 2, '12345678.12'],
  ['-2.265', 2, '-2.26'],
  ['2.265', undefined, '2.265'],
  ['12.5', 2, '12.5'],
])('the number %s with %s decimals', (typed, decimals, cut) => expect(cutDecimals(typed, decimals)).toBe(cut))
