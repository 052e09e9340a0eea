import { expect, test } from 'vitest'
import { chooseTags, getChosenKeys, copyTree, toggleTag, type TagNode } from './tag-tree'

const tag = (key: string, selected = false) => ({ key, name: key, code: `c-${key}`, selected })
const group = (key: string, ...children: TagNode[]) => ({ key, name: key, children })
const tree = [group('g1', tag('A'), tag('_B', true)), group('g2', tag('A', true))]

test.each<[string, TagNode[], string[]]>([
  ['chooses a tag in only one of its groups', toggleTag(tree, 0, 'g1__A', false), ['A', '_B', 'A']],
  ['a single choice replaces the tag of the group', toggleTag(tree, 0, 'g1__A', true), ['A', 'A']],
  ['a second tap clears a single choice', toggleTag(tree, 0, 'g1___B', true), ['A']],
  ['chooses tags by code, in all groups', chooseTags(tree, ['c-A'], 'code'), ['A', '_B', 'A']],
  ['an empty list clears the choice', chooseTags(tree, [], 'code'), []],
  ['finds tags by the keys of the displayed tree', chooseTags(tree, ['g1__A', 'A'], 'key'), ['A', '_B', 'A']],
  ['a group can be chosen itself', [{ ...group('g__1'), selected: true }], ['g__1']],
])('%s', (_, now, keys) => {
  expect(getChosenKeys(now)).toEqual(keys)
})

test("copying a tree again doesn't change its keys", () => {
  expect(copyTree(copyTree(tree))).toEqual(copyTree(tree))
})
