import { expect, test } from 'vitest'
import { chooseTags, chosenKeys, copyTree, tapTag, type TagNode } from './tag-tree'

const tag = (key: string, selected = false) => ({ key, name: key, code: `c-${key}`, selected })
const group = (key: string, ...children: TagNode[]) => ({ key, name: key, children })
const tree = [group('g1', tag('A'), tag('_B', true)), group('g2', tag('A', true))]

test.each<[string, TagNode[], string[]]>([
  ['of a tag in two groups one is chosen', tapTag(tree, 0, 'g1__A', false), ['A', '_B', 'A']],
  ['one tag a group', tapTag(tree, 0, 'g1__A', true), ['A', 'A']],
  ['tapped again, the group has none', tapTag(tree, 0, 'g1___B', true), ['A']],
  ['chosen by code, in all groups', chooseTags(tree, ['c-A'], 'code'), ['A', '_B', 'A']],
  ['an empty list chooses none', chooseTags(tree, [], 'code'), []],
  ['tags are found by the keys on display', chooseTags(tree, ['g1__A', 'A'], 'key'), ['A', '_B', 'A']],
  ['a group can be chosen itself', [{ ...group('g__1'), selected: true }], ['g__1']],
])('%s', (_, now, keys) => {
  expect(chosenKeys(now)).toEqual(keys)
})

test('keys stay the same however often the tree goes through', () => {
  expect(copyTree(copyTree(tree))).toEqual(copyTree(tree))
})
