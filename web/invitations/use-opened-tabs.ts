import { ref } from 'vue'

/**
 * Manages tabs whose content is created when they are first opened. `current` is the index of the open tab, and `opened` contains the
 * indexes of all tabs that have been open so far. The caller has to switch tabs with `openTab`.
 */
export function useOpenedTabs(first: number) {
  const current = ref(first)
  const opened = ref([first])
  /** Switches to a tab. Its content is created the first time. */
  function openTab(index: number) {
    current.value = index
    if (!opened.value.includes(index)) opened.value.push(index)
  }
  return { current, opened, openTab }
}
