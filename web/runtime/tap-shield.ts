import { ref } from 'vue'

/** In milliseconds. The duration of page animations, and about the time between the taps of a double tap. */
const duration = 280

export const isShielded = ref(false)

let timer: ReturnType<typeof setTimeout> | undefined

/**
 * Blocks taps for a moment while a page or layer opens or closes. Otherwise the second tap of a double tap would hit
 * something in the new page.
 */
export function blockTaps() {
  isShielded.value = true
  clearTimeout(timer)
  timer = setTimeout(() => (isShielded.value = false), duration)
}
