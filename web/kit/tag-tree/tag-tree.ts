import { deepCopy } from '@/core/format/values'

/** A group of tags, or a tag. */
export interface TagNode {
  key: string | number
  name: string
  selected?: boolean
  children?: TagNode[]
  /** The tag's own key, since `key` also names the group while the tag is on display. */
  originKey?: string | number
  [field: string]: unknown
}

function everyNode(nodes: TagNode[], visit: (node: TagNode) => void) {
  for (const node of nodes) {
    visit(node)
    everyNode(node.children ?? [], visit)
  }
}

/** A copy of the tree in which a tag that stands in two groups has two keys. */
export function copyTree(tree: TagNode[]) {
  const copy = deepCopy(tree)
  for (const group of copy) {
    for (const tag of group.children ?? []) {
      tag.originKey ??= tag.key
      tag.key = `${group.key}__${tag.originKey}`
    }
  }
  return copy
}

/** The tree after a tap on a tag. With one tag a group, the others of its group give way. */
export function tapTag(tree: TagNode[], groupIndex: number, key: TagNode['key'], isSingle: boolean) {
  const copy = copyTree(tree)
  everyNode(isSingle ? [copy[groupIndex]!] : copy, node => {
    if (node.key === key) node.selected = !node.selected
    else if (isSingle) node.selected = false
  })
  return copy
}

/** The tree with some more tags chosen, by the value of a field; an empty list leaves none chosen. */
export function chooseTags(tree: TagNode[], values: readonly unknown[], field: string) {
  const copy = copyTree(tree)
  everyNode(copy, node => {
    if (!values.length) node.selected = false
    else if (node[field] && values.includes(node[field])) node.selected = true
  })
  return copy
}

/** The own keys of all that is chosen, in the order of the tree. */
export function chosenKeys(tree: TagNode[]) {
  const keys: string[] = []
  everyNode(tree, node => {
    if (node.selected) keys.push(String(node.originKey ?? node.key))
  })
  return keys
}
