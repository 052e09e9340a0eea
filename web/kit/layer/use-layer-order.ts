import { onBeforeUnmount, ref, watch, type Ref } from 'vue'

/** Where open layers stand, the topmost last. */
const open: Ref<number>[] = []

/** The `z-index` of a layer, above all that were open before it, and whether there were any. */
export function useLayerOrder(isOpen: () => boolean, least: () => number | string = () => 100) {
  const order = ref(Number(least()))
  const isUpper = ref(false)

  function leave() {
    const place = open.indexOf(order)
    if (place >= 0) open.splice(place, 1)
  }
  watch(
    isOpen,
    now => {
      leave()
      // On its way out it stays where it was.
      if (!now) return
      isUpper.value = open.length > 0
      // A sheet takes two places, for its mask and for itself.
      order.value = Math.max(Number(least()), ...open.map(({ value }) => value + 2))
      open.push(order)
    },
    { immediate: true, flush: 'sync' },
  )
  onBeforeUnmount(leave)
  return { order, isUpper }
}
