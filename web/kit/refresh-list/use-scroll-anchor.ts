import { onBeforeUpdate, onUpdated, type Ref } from 'vue'

/**
 * Keeps the first visible row in its place when rows above it are added or removed, in Safari. Other browsers do so by
 * themselves, and `long-list` everywhere.
 */
export function useScrollAnchor(scroller: Ref<HTMLElement | undefined>) {
  if (CSS.supports('overflow-anchor', 'auto')) return
  let row: Element | undefined
  let top = 0

  onBeforeUpdate(() => {
    const box = scroller.value
    row = box?.scrollTop ? firstVisible(box, box.getBoundingClientRect().top) : undefined
    top = row?.getBoundingClientRect().top ?? 0
  })
  onUpdated(() => {
    if (row?.isConnected) scroller.value!.scrollTop += row.getBoundingClientRect().top - top
  })
}

/** Returns the innermost element at the upper edge of the visible part. */
function firstVisible(parent: Element, edge: number): Element {
  const child = [...parent.children].find(each => each.getBoundingClientRect().bottom > edge)
  return child ? firstVisible(child, edge) : parent
}
