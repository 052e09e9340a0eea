import { computed, nextTick, ref, shallowRef } from 'vue'

/** A choice in an action sheet, with values in the order of their labels. */
export function useActionSheetSelect(onChange: () => void) {
  const popSheet = ref(false)
  const sheetList = shallowRef<string[]>([])
  const sheetValue = ref('')
  const labels = shallowRef<Record<string, string>>({})

  /** An index of -1 only closes the sheet. */
  function selectState(index: number, silent = false) {
    popSheet.value = false
    if (index < 0) return
    sheetValue.value = Object.keys(labels.value)[index] ?? ''
    if (!silent) onChange()
  }

  return {
    popSheet,
    sheetList,
    sheetValue,
    sheetRes: computed(() => labels.value[sheetValue.value]),
    selectState,

    /** Sets the options and chooses the first one. */
    setSheet(texts: string[], labelOfValue: Record<string, string>) {
      sheetList.value = texts
      labels.value = labelOfValue
      selectState(0, true)
    },

    popSheetHandle: () => void nextTick(() => (popSheet.value = true)),
    initWechatFrend: (value = '') => void (sheetValue.value = value),
  }
}
