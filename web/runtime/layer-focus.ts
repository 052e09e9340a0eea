import { nextTick, onBeforeUnmount, watch, type Ref } from 'vue'
import { afterNextFrame } from './idle'
import { layers, type Layer } from './layers'
import { topPage } from './stack'

export const topLayerElement = () => layers.filter(({ element }) => element).at(-1)?.element

const focusable = 'a[href],button,input,select,textarea,[tabindex]'

const tabStops = (layer: HTMLElement) =>
  [...layer.querySelectorAll<HTMLElement>(focusable)].filter(
    element => element.tabIndex >= 0 && !element.hasAttribute('disabled') && element.getClientRects().length > 0,
  )

/** Focuses the first of the given elements that can have the focus, without scrolling to it. */
export function focusFirst(...elements: (Element | null | undefined)[]) {
  for (const element of elements) {
    if (!(element instanceof HTMLElement) || element === document.body) continue
    element.focus({ preventScroll: true })
    if (document.activeElement === element) return
  }
}

const faulty = '[aria-invalid=true],[aria-required=true]:placeholder-shown,[data-missing]'

/** Focuses the invalid or missing field whose label occurs in the message `problem`, or else the first such field. */
export function focusFaultyField(problem: string) {
  const form = topLayerElement() ?? document.getElementById(`page-${topPage()?.id}`)
  const fields = [...(form?.querySelectorAll<HTMLElement>(faulty) ?? [])]
  const isNamed = (field: HTMLElement) => problem.includes(field.dataset.missing || field.getAttribute('aria-label') || '\n')
  ;(fields.find(isNamed) ?? fields[0])?.focus()
}

/**
 * Sets the class `uses-keys` while the user moves the focus with a keyboard, so that the focused element is outlined. On-screen keyboards
 * don't have these keys.
 */
export function markKeyboardUse() {
  const mark = (isUsed: boolean) => document.documentElement.classList.toggle('uses-keys', isUsed)
  addEventListener('keydown', ({ key }) => /^(Tab|Arrow.*)$/.test(key) && mark(true), true)
  addEventListener('pointerdown', () => mark(false), true)
}

export function keepFocusInLayer(event: KeyboardEvent) {
  const layer = topLayerElement()
  if (!layer || event.key !== 'Tab') return
  const stops = tabStops(layer)
  const edge = event.shiftKey ? stops[0] : stops.at(-1)
  const isOutside = !layer.contains(document.activeElement)
  if (!isOutside && document.activeElement !== edge && document.activeElement !== layer) return
  event.preventDefault()
  ;(event.shiftKey ? stops.at(-1) : stops[0])?.focus()
}

/**
 * Moves the focus into a layer when it opens. When the layer closes, the focus returns to the previous element or, if that is gone, to what
 * is below the layer.
 */
export function useLayerFocus(layer: () => Layer | undefined, isVisible: () => boolean, element: Ref<HTMLElement | undefined>) {
  let focused: Layer | undefined
  let before: Element | null = null

  async function focusLayer() {
    before = document.activeElement
    await nextTick()
    const box = element.value
    focused = layer()
    if (!box || !focused || !isVisible()) return
    focused.element = box
    if (!box.hasAttribute('tabindex')) box.tabIndex = -1
    afterNextFrame(() => {
      if (box === topLayerElement() && !box.contains(document.activeElement)) box.focus({ preventScroll: true })
    })
  }

  function restoreFocus() {
    const box = focused?.element
    if (!box) return
    const wasInside = box.contains(document.activeElement) || document.activeElement === document.body
    const page = focused!.page ?? topPage()
    delete focused!.element
    focused = undefined
    if (wasInside) focusFirst(before, topLayerElement(), page && document.getElementById(`page-${page.id}`))
  }

  watch(isVisible, now => (now ? void focusLayer() : restoreFocus()), { immediate: true })
  onBeforeUnmount(restoreFocus)
}
