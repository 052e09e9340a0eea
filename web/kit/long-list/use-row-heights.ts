import { onBeforeUnmount, shallowRef, triggerRef, type VNode } from 'vue'

/** Measures the rendered rows. Calls `onChange` with the keys and heights of rows that aren't as high as before or as estimated. */
export function useRowHeights(estimate: () => number, onChange: (changedHeights: Map<PropertyKey, number>) => void) {
  const heights = shallowRef(new Map<PropertyKey, number>())
  const keys = new WeakMap<Element, PropertyKey>()

  const observer = new ResizeObserver(entries => {
    const changedHeights = new Map<PropertyKey, number>()
    for (const { target, borderBoxSize } of entries) {
      const height = borderBoxSize[0]?.blockSize
      const key = keys.get(target)!
      // The height is 0 if another page covers this one, or if the row was just removed.
      if (!height || Math.abs(height - (heights.value.get(key) ?? estimate())) < 0.5) continue
      heights.value.set(key, height)
      changedHeights.set(key, height)
    }
    if (!changedHeights.size) return
    onChange(changedHeights)
    triggerRef(heights)
  })
  onBeforeUnmount(() => observer.disconnect())

  return {
    heights,
    /** Starts measuring a row. Call this function when the row's element has been created. */
    observeRow(node: VNode) {
      keys.set(node.el as Element, node.key as PropertyKey)
      observer.observe(node.el as Element)
    },
    unobserveRow: (node: VNode) => observer.unobserve(node.el as Element),
  }
}
