import { onScopeDispose, ref, watch, type Ref } from 'vue'

const pause = 300

/**
 * Hands a text on once nobody has typed for a moment, so that "王小" asks the server once. While the input method holds
 * half-written letters, more is to come; an emptied field needs no pause.
 */
export function useSettled(typed: Ref<string>, settled: Ref<string>) {
  const isWriting = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
  const settle = () => {
    clearTimeout(timer)
    settled.value = typed.value.trim()
  }

  watch([typed, isWriting], () => {
    clearTimeout(timer)
    if (!typed.value.trim()) settle()
    else if (!isWriting.value) timer = setTimeout(settle, pause)
  })
  typed.value ||= settled.value
  watch(settled, text => text !== typed.value.trim() && (typed.value = text))
  onScopeDispose(() => clearTimeout(timer))

  return { isWriting, settle }
}
