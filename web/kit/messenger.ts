import type { App, ComponentInternalInstance, ComponentPublicInstance, VNode, VNodeArrayChildren } from 'vue'

type Instance = ComponentInternalInstance

interface Named {
  componentName?: string
  name?: string
  __name?: string
}

const spread = (payload: unknown) => (Array.isArray(payload) ? payload : [payload])

/** The components that one component has drawn, however deep in its elements. */
function childrenOf(instance: Instance): Instance[] {
  const found: Instance[] = []
  function look(node: VNode | VNodeArrayChildren[number]) {
    if (Array.isArray(node)) node.forEach(look)
    else if (node && typeof node === 'object') {
      if (node.component) found.push(node.component)
      else if (node.suspense?.activeBranch) look(node.suspense.activeBranch)
      else if (Array.isArray(node.children)) node.children.forEach(look)
    }
  }
  look(instance.subTree)
  return found
}

const ownName = ({ type }: Instance) => (type as Named).name ?? (type as Named).__name
const messagingName = (instance: Instance) => (instance.type as Named).componentName ?? ownName(instance)

/** Raises an event on the nearest component above that bears the name. */
function dispatch(from: Instance, target: string, event: string, payload: unknown) {
  let above = from.parent
  while (above && ownName(above) !== target) above = above.parent
  above?.emit(event, ...spread(payload))
}

function broadcast(from: Instance, target: string | undefined, event: string, payload: unknown) {
  for (const child of childrenOf(from)) {
    const isTarget = !target || messagingName(child) === target
    if (isTarget) child.emit(event, ...spread(payload))
    if (target === undefined || !isTarget) broadcast(child, target, event, payload)
  }
}

function find(from: Instance, target: string): Instance | undefined {
  if (messagingName(from) === target) return from
  for (const child of childrenOf(from)) {
    const found = find(child, target)
    if (found) return found
  }
}

function invoke(root: Instance, target: string, method: string, values: unknown[]) {
  const isName = (value: unknown) => typeof value === 'string' && value !== ''
  if (!isName(target) || !isName(method)) {
    throw new Error(`$invoke arguments error, Must have a ${isName(target) ? 'methodName' : 'componentName'}`)
  }
  const found = find(root, target)
  const instance = found?.proxy as Record<string, unknown> | null | undefined
  const called = found?.exposed?.[method] ?? instance?.[method]
  if (typeof called === 'function') called.apply(instance, values)
}

/** Lets any component's template reach others by name, without either holding a reference to the other. */
export function installMessenger(app: App) {
  Object.assign(app.config.globalProperties, {
    /** `$dispatch('loading', true)` reaches the root, "App"; three arguments name another component above. */
    $dispatch(this: ComponentPublicInstance, ...given: unknown[]) {
      if (given.length === 2) dispatch(this.$, 'App', given[0] as string, given[1])
      else if (given.length === 3) dispatch(this.$, (given[0] as string) || 'App', given[1] as string, given[2])
    },
    $broadcast(this: ComponentPublicInstance, target: string | undefined, event: string, payload?: unknown) {
      broadcast(this.$, target, event, payload)
    },
    $invoke(this: ComponentPublicInstance, target: string, method: string, ...values: unknown[]) {
      invoke(this.$root!.$, target, method, values)
    },
  })
}
