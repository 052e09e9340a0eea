import { ref } from 'vue'
import { slideTime } from './stack'

export const isShielded = ref(false)

let timer: ReturnType<typeof setTimeout> | undefined

/**
 * Ignores taps for as long as a page or layer takes to open or close. Otherwise the second tap of a double tap would hit what has just
 * appeared.
 */
export function blockTaps() {
  isShielded.value = true
  clearTimeout(timer)
  timer = setTimeout(() => (isShielded.value = false), slideTime)
}
