import { ref } from 'vue'
import { slideTime } from './stack'

export const isShielded = ref(false)

let timer: ReturnType<typeof setTimeout> | undefined

/**
 * Blocks taps while a page or layer opens or closes. Otherwise the second tap of a double tap would hit what has just appeared.
 */
export function blockTaps() {
  isShielded.value = true
  clearTimeout(timer)
  timer = setTimeout(() => (isShielded.value = false), slideTime)
}
