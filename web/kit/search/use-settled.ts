import { onScopeDispose, ref, watch, type Ref } from 'vue'

/** Milliseconds without typing after which the search starts. */
const pause = 500

/**
 * Copies `typed` to `settled` when the user stops typing, so that "王小" causes one request. Waits while an input method composes characters
 * (`isWriting`), and copies at once if the field is cleared or `settle` is called. If the page changes `settled`, `typed` follows.
 */
export function useSettled(typed: Ref<string>, settled: Ref<string>) {
  const isWriting = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Copies the typed text to `settled` now, without spaces at its ends. */
  const copyTypedText = () => {
    clearTimeout(timer)
    settled.value = typed.value.trim()
  }

  watch([typed, isWriting], () => {
    clearTimeout(timer)
    if (!typed.value.trim()) copyTypedText()
    else if (!isWriting.value) timer = setTimeout(copyTypedText, pause)
  })
  typed.value ||= settled.value
  watch(settled, text => {
    if (text !== typed.value.trim()) typed.value = text
  })
  onScopeDispose(() => clearTimeout(timer))

  return { isWriting, settle: copyTypedText }
}
