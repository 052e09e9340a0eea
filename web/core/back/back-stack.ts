import { inject, onBeforeUnmount, provide, watch, type InjectionKey, type Ref } from 'vue'
import { bus } from '@/runtime/bus'
import { onPageHide, onPageShow } from '@/runtime/page'

/** Answers true when it has taken the back key. */
export type BackHandler = () => boolean | void

/** Whom the back key asks, the one on top first. */
export function createBackStack() {
  const handlers: BackHandler[] = []

  function remove(handler: BackHandler) {
    const position = handlers.lastIndexOf(handler)
    if (position >= 0) handlers.splice(position, 1)
  }

  function push(handler: BackHandler) {
    if (typeof handler !== 'function') return () => undefined
    if (!handlers.includes(handler)) handlers.push(handler)
    return () => remove(handler)
  }

  return {
    push,
    pop: (handler?: BackHandler) => (handler ? remove(handler) : void handlers.pop()),
    clear: () => void handlers.splice(0),
    handleBack: (without?: BackHandler) =>
      [...handlers].reverse().some(handler => handler !== without && handler() === true),

    /** Keeps a handler in the stack while the calling component's page is shown; a persistent one stays while covered. */
    useBackHandler(handler: BackHandler, options: { persistent?: boolean } = {}) {
      const off = push(handler)
      onPageShow(() => push(handler))
      if (!options.persistent) onPageHide(off)
      onBeforeUnmount(off)
      return off
    },
  }
}

export type BackStack = ReturnType<typeof createBackStack>

type Off = () => void

interface Registry {
  registerRef(visible: Ref<boolean>, label?: string): Off
  registerHandler(handler: BackHandler, label?: string): Off
  registerConditional(condition: Ref<boolean>, handler: BackHandler, label?: string): Off
}

/** How components find the back stack of their page. */
export const BackRegistry: InjectionKey<Registry> = Symbol('back registry')

const closer = (visible: Ref<boolean>): BackHandler => () => {
  if (!visible.value) return false
  visible.value = false
  return true
}

/** The page in front: what its back key does, and its hook for open questions. */
let front: { closeTopLayer: () => boolean; hold: (open: boolean) => void } | undefined

/** Closes what lies open on the page in front, if anything does, without leaving the page. */
export const closeTopLayer = () => front?.closeTopLayer() ?? false

/**
 * Gives a page its back key: first it closes what is open, the last of `refs` first, then `onBack` runs.
 * Called by the page while it is set up, so that its own handler lies below those of its components.
 */
export function usePageBackHandler(refs: Ref<boolean>[] = [], onBack?: () => void) {
  const backStack = createBackStack()

  function registerConditional(condition: Ref<boolean>, handler: BackHandler) {
    const stop = watch(condition, now => (now ? backStack.push(handler) : backStack.pop(handler)), {
      immediate: true,
      flush: 'sync',
    })
    return () => {
      stop()
      backStack.pop(handler)
    }
  }
  provide(BackRegistry, {
    registerRef: visible => registerConditional(visible, closer(visible)),
    registerHandler: handler => backStack.useBackHandler(() => handler()),
    registerConditional,
  })

  const own: BackHandler = () => {
    onBack?.()
    return true
  }
  const stopRoute = backStack.useBackHandler(own, { persistent: true })
  for (const visible of refs) backStack.useBackHandler(closer(visible))

  const swallow = () => true
  const me = {
    closeTopLayer: () => backStack.handleBack(own),
    hold: (open: boolean) => void (open ? backStack.push(swallow) : backStack.pop(swallow)),
  }
  let off: Off | undefined
  const leave = () => {
    off?.()
    if (front === me) front = undefined
  }
  onPageShow(() => {
    off?.()
    off = bus.on('device-back', () => void (backStack.handleBack() || onBack?.()))
    front = me
  })
  onPageHide(leave)
  onBeforeUnmount(leave)

  return { backStack, stopRoute }
}

interface Registrations {
  refs?: Ref<boolean>[] | Record<string, Ref<boolean>>
  conditionals?: { cond: Ref<boolean>; handler: BackHandler; label?: string }[]
  handlers?: { handler: BackHandler; label?: string }[]
}

/** Lets a component close its own popups by the back key of the page it stands on. Outside of pages it does nothing. */
export function useBackRegistry({ refs = [], conditionals = [], handlers = [] }: Registrations) {
  const registry = inject(BackRegistry, undefined)
  const offs = !registry
    ? []
    : [
        ...Object.values(refs).map(visible => registry.registerRef(visible)),
        ...conditionals.map(({ cond, handler }) => registry.registerConditional(cond, handler)),
        ...handlers.map(({ handler }) => registry.registerHandler(handler)),
      ]
  const cleanup = () => offs.splice(0).forEach(off => off())
  onBeforeUnmount(cleanup)
  return { registry, cleanup }
}

let openModals = 0
let held: typeof front

/** Counts the app's open questions: while one is open, the back key does nothing. */
export function holdBack() {
  if (!openModals++) {
    held = front
    held?.hold(true)
  }
  let released = false
  return () => {
    if (released) return
    released = true
    if (!--openModals) held?.hold(false)
  }
}
