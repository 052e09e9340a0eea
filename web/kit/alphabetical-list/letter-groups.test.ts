import { beforeAll, expect, test } from 'vitest'
import { loadPinyin, toPinyinSlug } from '../search/pinyin'
import { buildLetterGroups } from './letter-groups'

beforeAll(loadPinyin)

const entries = (...names: string[]) => [{ items: names.map((name, id) => ({ id, name })) }]

test.each<[string, string[], string]>([
  ['by pinyin, then by letter', ['徐汇店', '金桥店', '浦东店', '静安店', '安福店'], 'A 安福店 J 静安店 金桥店 P 浦东店 X 徐汇店'],
  ['what has no letter comes last', ['1号店', '，', '门店', '-A', ''], 'M 门店 # 1号店 ， -A'],
  ['brackets do not count, small letters do', ['（A区）', 'beta', 'Zoo'], 'A （A区） Z Zoo b beta'],
])('%s', (_, names, shown) => {
  const groups = buildLetterGroups(entries(...names), 'name', toPinyinSlug)
  expect(groups.flatMap(({ title, items }) => [title, ...items.map(({ name }) => name)]).join(' ')).toBe(shown)
})

test('a list with an order of its own keeps it', () => {
  const [category] = entries('周一', '安静', '周二')
  const groups = buildLetterGroups([{ items: [...category!.items, { id: 9999, name: '全部' }] }], 'name', toPinyinSlug)
  expect(groups.map(({ items }) => items.map(({ name }) => name).join())).toEqual(['周一,周二', '安静', '全部'])
})
