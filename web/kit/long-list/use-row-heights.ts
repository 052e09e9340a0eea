import { onBeforeUnmount, shallowRef, triggerRef, type VNode } from 'vue'

/**
 * Learns how high drawn rows are, by their keys. Those not drawn yet count as `about`; `changed` hears which turned out
 * otherwise.
 */
export function useRowHeights(about: () => number, changed: (differences: Map<PropertyKey, number>) => void) {
  const heights = shallowRef(new Map<PropertyKey, number>())
  const keys = new WeakMap<Element, PropertyKey>()

  const observer = new ResizeObserver(entries => {
    const differences = new Map<PropertyKey, number>()
    for (const { target, borderBoxSize } of entries) {
      const height = borderBoxSize[0]?.blockSize
      const key = keys.get(target)!
      // A row without height stands on a covered page or has just been taken away.
      if (!height || Math.abs(height - (heights.value.get(key) ?? about())) < 0.5) continue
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
    leaveRow: (node: VNode) => observer.unobserve(node.el as Element),
  }
}
