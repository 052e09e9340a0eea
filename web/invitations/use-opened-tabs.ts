import { ref } from 'vue'

/**
 * Manages tabs whose content is created when they are first opened. `opened` contains the indexes of all tabs that have been open so far.
 */
export function useOpenedTabs(first: number) {
  const current = ref(first)
  const opened = ref([first])
  function openTab(index: number) {
    current.value = index
    if (!opened.value.includes(index)) opened.value.push(index)
  }
  return { current, opened, openTab }
}
