import { onBeforeUpdate, onUpdated, type Ref } from 'vue'

/**
 * Keeps the first visible row in its place when rows above it are added or removed, unless the list is scrolled to its top. Only needed in
 * Safari, because other browsers do this themselves.
 */
export function useScrollAnchor(scroller: Ref<HTMLElement | undefined>) {
  if (CSS.supports('overflow-anchor', 'auto')) return
  let row: Element | undefined
  let top = 0

  onBeforeUpdate(() => {
    const box = scroller.value
    row = box?.scrollTop ? findFirstVisible(box, box.getBoundingClientRect().top) : undefined
    top = row?.getBoundingClientRect().top ?? 0
  })
  onUpdated(() => {
    if (row?.isConnected) scroller.value!.scrollTop += row.getBoundingClientRect().top - top
  })
}

/** Returns the innermost element at the upper edge of the visible part. */
function findFirstVisible(parent: Element, edge: number): Element {
  const child = [...parent.children].find(each => each.getBoundingClientRect().bottom > edge)
  return child ? findFirstVisible(child, edge) : parent
}
