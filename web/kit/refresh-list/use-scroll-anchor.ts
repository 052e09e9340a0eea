import { onBeforeUpdate, onUpdated, type Ref } from 'vue'

/** Keeps the first visible row in its place when rows above it are added or removed. Safari doesn't do so by itself. */
export function useScrollAnchor(scroller: Ref<HTMLElement | undefined>) {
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

/** The innermost element that begins where the visible part does. */
function firstVisible(parent: Element, edge: number): Element {
  const child = [...parent.children].find(each => each.getBoundingClientRect().bottom > edge)
  return child ? firstVisible(child, edge) : parent
}
