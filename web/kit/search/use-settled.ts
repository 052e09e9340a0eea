import { onScopeDispose, ref, watch, type Ref } from 'vue'

/** Milliseconds without typing after which the search starts. */
const pause = 500

/**
 * Copies `typed`, without spaces at its ends, to `settled` when the user stops typing, so that "王小" causes one request. Copies at once if
 * the field is cleared or `settle` is called. The caller sets `isWriting` while an input method composes characters, which delays the copy.
 * If the page changes `settled`, `typed` follows.
 */
export function useSettled(typed: Ref<string>, settled: Ref<string>) {
  const isWriting = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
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
