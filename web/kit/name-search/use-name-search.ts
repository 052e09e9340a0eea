import { computed, ref } from 'vue'
import { loadPinyin } from '../pinyin/pinyin'
import { findRows, initialsOf } from './find-rows'

/** Searches names by a part of them or by their pinyin initials. The initials work after `load`. */
export function useNameSearch(names: () => readonly string[]) {
  const keyword = ref('')
  const hasPinyin = ref(false)
  const initials = computed(() => (hasPinyin.value ? names().map(initialsOf) : []))
  /** The indexes of the matching names; `undefined` without a keyword. */
  const found = computed(() => {
    const wanted = keyword.value.trim()
    return wanted ? findRows(names(), wanted, initials.value) : undefined
  })

  const load = async () => void (hasPinyin.value = await loadPinyin().then(() => true, () => false))

  /** Calculates the initials while the keyboard appears, since that takes a moment for thousands of names. */
  async function prepare() {
    await load()
    setTimeout(() => void initials.value)
  }

  return { keyword, found, hasPinyin, load, prepare }
}
