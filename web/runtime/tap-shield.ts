import { ref } from 'vue'

/** Duration of page animations in milliseconds. The second tap of a double tap usually comes within this time. */
const duration = 280

export const isShielded = ref(false)

let timer: ReturnType<typeof setTimeout> | undefined

/** Blocks taps while a page or layer opens or closes, because the second tap of a double tap would hit the new one. */
export function blockTaps() {
  isShielded.value = true
  clearTimeout(timer)
  timer = setTimeout(() => (isShielded.value = false), duration)
}
