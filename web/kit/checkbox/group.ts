/** One box of a group, in the tree that all boxes of the group share. */
export interface CheckNode {
  /** The box's id. */
  name: string
  parent?: string
  label?: string
  selected: boolean
  disabled?: boolean
  children?: CheckNode[]
}

/** The topmost box of a group. */
export interface CheckRoot extends CheckNode {
  /** Every box below, itself included: the ids that lead from the root to it. */
  builded?: Record<string, string[]>
}

export type CheckModel = CheckRoot[]

/** What a box says of itself when it joins its group. */
export interface CheckBox {
  id: string
  parent?: string
  label?: string
  checked?: boolean
  disabled?: boolean
}

const rootOf = (model: CheckModel, id: string) => model.find(root => root.builded?.[id])

/** The node of a box, once the box has joined. */
export function findNode(model: CheckModel, id: string): CheckNode | undefined {
  const path = rootOf(model, id)?.builded![id] ?? []
  let among: CheckNode[] | undefined = model
  let node: CheckNode | undefined
  for (const name of path) {
    node = among?.find(child => child.name === name)
    among = node?.children
  }
  return node
}

/** Puts a box into its group; answers whether that changed the model. A child waits until its parent is there. */
export function join(model: CheckModel, { id, parent = '', label = '', checked = false, disabled = false }: CheckBox) {
  if (!id) return false
  if (!parent) {
    const preset = model.find(root => root.name === id)
    if (preset?.builded) return false
    if (preset) preset.builded = { [id]: [id] }
    else model.push({ name: id, parent, selected: checked, disabled, children: [], builded: { [id]: [id] } })
    return true
  }
  const root = rootOf(model, parent)
  const above = findNode(model, parent)
  if (!root || !above || root.builded![id]) return false
  root.builded![id] = [...root.builded![parent]!, id]
  const node: CheckNode = { name: id, parent, label, selected: checked, disabled, children: [] }
  const among = (above.children ??= [])
  const place = among.findIndex(child => child.name === id)
  among.splice(place < 0 ? among.length : place, place < 0 ? 0 : 1, node)
  return true
}

/** Takes a box out of its group; answers whether it was in it. */
export function leave(model: CheckModel, id: string, parent = '') {
  const root = rootOf(model, id)
  const among = parent ? findNode(model, parent)?.children : model
  const place = among?.findIndex(node => node.name === id) ?? -1
  if (place >= 0) among!.splice(place, 1)
  if (root) delete root.builded![id]
  return place >= 0
}

/** How many of a box's children count towards its own mark, and how many of those are ticked. */
export function tally({ children = [] }: CheckNode, withDisabled: boolean) {
  const counted = children.filter(child => withDisabled || !child.disabled)
  return { counted: counted.length, ticked: counted.filter(child => child.selected).length }
}

/** Ticks or unticks a box and everything below it that can be. */
export function tick(node: CheckNode, selected: boolean) {
  node.selected = selected
  spread(node.children)

  function spread(children: CheckNode[] = []) {
    for (const child of children) {
      if (!child.disabled) child.selected = selected
      spread(child.children)
    }
  }
}
