import { ref } from 'vue'

/** Indexes of the current tab and of all tabs that have been opened. The content of a tab is created when it is first opened. */
export function useOpenedTabs(first: number) {
  const current = ref(first)
  const opened = ref([first])
  function openTab(index: number) {
    current.value = index
    if (!opened.value.includes(index)) opened.value.push(index)
  }
  return { current, opened, openTab }
}
