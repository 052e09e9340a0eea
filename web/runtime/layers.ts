import { nextTick, onBeforeUnmount, watch, type Ref } from 'vue'
import { afterNextFrame } from './idle'
import { goBack } from './pages'

/** What lies open above the pages, the topmost last. */
const open: HTMLElement[] = []

const focusable = 'a[href],button,input,select,textarea,[tabindex]'

const stops = (layer: HTMLElement) =>
  [...layer.querySelectorAll<HTMLElement>(focusable)].filter(
    element => element.tabIndex >= 0 && !element.hasAttribute('disabled') && element.getClientRects().length > 0,
  )

/** Tab stays inside the topmost layer. */
function keepFocus(event: KeyboardEvent) {
  const layer = open.at(-1)
  if (!layer || event.key !== 'Tab') return
  const inside = stops(layer)
  const edge = event.shiftKey ? inside[0] : inside.at(-1)
  const outside = !layer.contains(document.activeElement)
  if (!outside && document.activeElement !== edge && document.activeElement !== layer) return
  event.preventDefault()
  ;(event.shiftKey ? inside.at(-1) : inside[0])?.focus()
}

function handleKey(event: KeyboardEvent) {
  // Whoever writes Chinese drops half-written letters with it.
  if (event.isComposing) return
  // At a desk it is the back key of what lies open.
  if (event.key === 'Escape') void goBack()
  else keepFocus(event)
}

/**
 * Makes an element a layer while it is visible: focus goes into it, stays there, and returns to where it was.
 * Every popup, sheet and dialog uses this, so that their order is known in one place.
 */
export function useLayer(visible: () => boolean, element: Ref<HTMLElement | undefined>) {
  let before: Element | null = null
  let layer: HTMLElement | undefined

  async function enter() {
    before = document.activeElement
    await nextTick()
    layer = element.value
    if (!layer || !visible()) return
    if (!open.length) document.addEventListener('keydown', handleKey)
    open.push(layer)
    if (!layer.hasAttribute('tabindex')) layer.tabIndex = -1
    afterNextFrame(takeFocus)
  }

  function takeFocus() {
    if (layer && layer === open.at(-1) && !layer.contains(document.activeElement)) layer.focus({ preventScroll: true })
  }

  function leave() {
    const position = layer ? open.lastIndexOf(layer) : -1
    if (position < 0) return
    const wasInside = layer!.contains(document.activeElement) || document.activeElement === document.body
    open.splice(position, 1)
    layer = undefined
    if (!open.length) document.removeEventListener('keydown', handleKey)
    if (wasInside && before instanceof HTMLElement && before.isConnected) before.focus({ preventScroll: true })
  }

  watch(visible, now => (now ? void enter() : leave()), { immediate: true })
  onBeforeUnmount(leave)
}
