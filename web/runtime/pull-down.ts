import { onMounted, ref, type Ref } from 'vue'

const threshold = 56
const maxDistance = 96

/**
 * Calls `options.refresh` when the user has pulled `box` down far enough. `distance` is how far the loading indicator is pulled down, in
 * pixels.
 */
export function usePullDown(box: Ref<HTMLElement | undefined>, options: { enabled: () => boolean; refresh: () => unknown }) {
  const distance = ref(0)
  const busy = ref(false)
  let start: number | undefined
  let startX = 0

  function startPull(event: TouchEvent) {
    // Uses the event's element, because `box` is already `undefined` while a sheet closes.
    const atTop = (event.currentTarget as HTMLElement).scrollTop <= 0
    start = options.enabled() && !busy.value && atTop && event.touches.length === 1 ? event.touches[0]!.clientY : undefined
    startX = event.touches[0]!.clientX
  }

  /**
   * Moves the loading indicator with the finger. If the finger moves up or sideways first, the user is scrolling, and the rest of the
   * movement is ignored.
   */
  function movePull(event: TouchEvent) {
    if (start === undefined) return
    const pulled = event.touches[0]!.clientY - start
    const sideways = Math.abs(event.touches[0]!.clientX - startX)
    if (!distance.value && (pulled < 8 || sideways > pulled)) {
      if (pulled < -8 || sideways > 8) start = undefined
      return
    }
    distance.value = Math.max(0, Math.min(maxDistance, pulled * 0.45))
  }

  async function endPull() {
    if (start === undefined) return
    start = undefined
    if (distance.value >= threshold) await refresh()
    distance.value = 0
  }

  async function refresh() {
    busy.value = true
    distance.value = threshold
    try {
      await options.refresh()
    } finally {
      busy.value = false
      distance.value = 0
    }
  }

  onMounted(() => {
    const element = box.value!
    element.addEventListener('touchstart', startPull, { passive: true })
    element.addEventListener('touchmove', movePull, { passive: true })
    element.addEventListener('touchend', endPull)
    element.addEventListener('touchcancel', endPull)
  })

  return { distance, busy, refresh }
}
