import { onMounted, ref, type Ref } from 'vue'

const threshold = 56
const longest = 96

/**
 * Refreshes a scroller when it's pulled down at its top. `distance` is how far the content is moved down, in pixels; during the
 * refresh, that's the threshold.
 */
export function usePullDown(
  box: Ref<HTMLElement | undefined>,
  options: { enabled: () => boolean; refresh: () => unknown },
) {
  const distance = ref(0)
  const busy = ref(false)
  let start: number | undefined
  let startX = 0

  function down(event: TouchEvent) {
    // `box` is already empty in a sheet that is closing.
    const atTop = (event.currentTarget as HTMLElement).scrollTop <= 0
    start = options.enabled() && !busy.value && atTop && event.touches.length === 1 ? event.touches[0]!.clientY : undefined
    startX = event.touches[0]!.clientX
  }

  function draw(event: TouchEvent) {
    if (start === undefined) return
    const drawn = event.touches[0]!.clientY - start
    const sideways = Math.abs(event.touches[0]!.clientX - startX)
    if (!distance.value && (drawn < 8 || sideways > drawn)) {
      if (drawn < -8 || sideways > 8) start = undefined
      return
    }
    distance.value = Math.max(0, Math.min(longest, drawn * 0.45))
  }

  async function up() {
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
    element.addEventListener('touchstart', down, { passive: true })
    element.addEventListener('touchmove', draw, { passive: true })
    element.addEventListener('touchend', up)
    element.addEventListener('touchcancel', up)
  })

  return { distance, busy, refresh }
}
