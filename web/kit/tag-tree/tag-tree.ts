import { deepCopyWithoutValues } from '@/core/format/values'

export interface TagNode {
  key: string | number
  name: string
  selected?: boolean
  children?: TagNode[]
  /** The tag's key from the server. While the tree is shown, `key` also contains the key of the group. */
  originKey?: string | number
  [field: string]: unknown
}

function visitNodes(nodes: TagNode[], visit: (node: TagNode) => void) {
  for (const node of nodes) {
    visit(node)
    visitNodes(node.children ?? [], visit)
  }
}

/**
 * Returns a copy of the tree in which each tag has a unique key, such as "g1__A", because a tag can be in two groups. `originKey` contains
 * the key from the server. Fields named "value" aren't copied.
 */
export function copyTree(tree: TagNode[]) {
  const copy = deepCopyWithoutValues(tree)
  for (const group of copy) {
    for (const tag of group.children ?? []) {
      tag.originKey ??= tag.key
      tag.key = `${group.key}__${tag.originKey}`
    }
  }
  return copy
}

/**
 * Returns a copy of the tree in which a tag is selected or deselected. `key` is the key that `copyTree` has given the tag, such as "g1__A".
 * With `isSingle`, the other tags of the group at `groupIndex` are deselected.
 */
export function toggleTag(tree: TagNode[], groupIndex: number, key: TagNode['key'], isSingle: boolean) {
  const copy = copyTree(tree)
  visitNodes(isSingle ? [copy[groupIndex]!] : copy, node => {
    if (node.key === key) node.selected = !node.selected
    else if (isSingle) node.selected = false
  })
  return copy
}

/**
 * Returns a copy of the tree in which more tags are selected: those whose field `field` has one of the `values`. If `values` is empty, all
 * tags are deselected. To select tags by their key from the server, use the field `originKey`, because `key` is changed in the copy.
 */
export function chooseTags(tree: TagNode[], values: readonly unknown[], field: string) {
  const copy = copyTree(tree)
  visitNodes(copy, node => {
    if (!values.length) node.selected = false
    else if (node[field] && values.includes(node[field])) node.selected = true
  })
  return copy
}

/** Returns the chosen tags' keys from the server, without the key of the group. A tag that is chosen in two groups is listed twice. */
export function getChosenKeys(tree: TagNode[]) {
  const keys: string[] = []
  visitNodes(tree, node => {
    if (node.selected) keys.push(String(node.originKey ?? node.key))
  })
  return keys
}
