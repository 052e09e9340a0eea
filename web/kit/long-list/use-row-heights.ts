import { onBeforeUnmount, shallowRef, triggerRef, type VNode } from 'vue'

/** Measures rendered rows by their keys. Others count as `estimate` high. `changed` is called with the rows whose height differs. */
export function useRowHeights(estimate: () => number, changed: (differences: Map<PropertyKey, number>) => void) {
  const heights = shallowRef(new Map<PropertyKey, number>())
  const keys = new WeakMap<Element, PropertyKey>()

  const observer = new ResizeObserver(entries => {
    const differences = new Map<PropertyKey, number>()
    for (const { target, borderBoxSize } of entries) {
      const height = borderBoxSize[0]?.blockSize
      const key = keys.get(target)!
      // The height is 0 if the page is covered or the row was just removed.
      if (!height || Math.abs(height - (heights.value.get(key) ?? estimate())) < 0.5) continue
      heights.value.set(key, height)
      differences.set(key, height)
    }
    if (!differences.size) return
    changed(differences)
    triggerRef(heights)
  })
  onBeforeUnmount(() => observer.disconnect())

  return {
    heights,
    watchRow(node: VNode) {
      keys.set(node.el as Element, node.key as PropertyKey)
      observer.observe(node.el as Element)
    },
    unwatchRow: (node: VNode) => observer.unobserve(node.el as Element),
  }
}
