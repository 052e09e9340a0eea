import { ref } from 'vue'

/** As long as a page or sheet moves (`--t-sheet`), and as the pause in a double tap. */
const duration = 280

/** Whether the shield over the app is up. */
export const isShielded = ref(false)

let timer: ReturnType<typeof setTimeout> | undefined

/**
 * Blocks taps while a page or layer appears or disappears: the second tap of a double tap would hit whatever lies under the
 * finger by then.
 */
export function blockTaps() {
  isShielded.value = true
  clearTimeout(timer)
  timer = setTimeout(() => (isShielded.value = false), duration)
}
