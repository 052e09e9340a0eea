import { onBeforeUnmount, ref, watch, type Ref } from 'vue'

/** Where open layers stand, the topmost last. */
const open: Ref<number>[] = []

/** The `z-index` of a layer: above all that were open before it. */
export function useLayerOrder(isOpen: () => boolean, least: () => number | string = () => 100) {
  const zIndex = ref(Number(least()))

  function leave() {
    const place = open.indexOf(zIndex)
    if (place >= 0) open.splice(place, 1)
  }
  watch(
    isOpen,
    now => {
      leave()
      // On its way out it stays where it was.
      if (!now) return
      // A sheet takes two places, for its mask and for itself.
      zIndex.value = Math.max(Number(least()), ...open.map(({ value }) => value + 2))
      open.push(zIndex)
    },
    { immediate: true, flush: 'sync' },
  )
  onBeforeUnmount(leave)
  return zIndex
}
