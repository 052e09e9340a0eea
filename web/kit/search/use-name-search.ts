import { computed, ref } from 'vue'
import { loadPinyin } from './pinyin'
import { findNames, getInitials } from './find-rows'

/**
 * Searches names by a part of them or by their pinyin initials. The caller sets `keyword`; `found` then contains the indexes of the names
 * that match, or is `undefined` if the keyword is empty. Call `prepareSearch` when the search field gets the focus, because initials are
 * only found after that.
 */
export function useNameSearch(names: () => readonly string[]) {
  const keyword = ref('')
  const hasPinyin = ref(false)
  const initials = computed(() => (hasPinyin.value ? names().map(getInitials) : []))
  const found = computed(() => {
    const wanted = keyword.value.trim()
    return wanted ? findNames(names(), wanted, initials.value) : undefined
  })

  /** Loads the library for the initials of Chinese names. If that fails, only the names themselves are searched. */
  const loadInitials = async () =>
    void (hasPinyin.value = await loadPinyin().then(
      () => true,
      () => false,
    ))

  /**
   * Loads and calculates the initials when the search field is focused, so that the first search among thousands of names doesn't have to
   * wait for them.
   */
  async function prepareSearch() {
    await loadInitials()
    setTimeout(() => void initials.value)
  }

  return { keyword, found, hasPinyin, loadInitials, prepareSearch }
}
