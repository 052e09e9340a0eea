import { computed, ref } from 'vue'
import { loadPinyin } from '../pinyin/pinyin'
import { findRows, initialsOf } from './find-rows'

/**
 * Finds names by a part of them, or by the initials of their pinyin. The table of readings is fetched by `load`;
 * without it names are found by their parts alone.
 */
export function useNameSearch(names: () => readonly string[]) {
  const keyword = ref('')
  const hasPinyin = ref(false)
  const initials = computed(() => (hasPinyin.value ? names().map(initialsOf) : []))
  /** The places of the names that match; nothing while no keyword is typed. */
  const found = computed(() => {
    const wanted = keyword.value.trim()
    return wanted ? findRows(names(), wanted, initials.value) : undefined
  })

  const load = async () => void (hasPinyin.value = await loadPinyin().then(() => true, () => false))

  /** Thousands of names take a moment, which passes while the keyboard rises and not at the first letter. */
  async function prepare() {
    await load()
    setTimeout(() => void initials.value)
  }

  return { keyword, found, hasPinyin, load, prepare }
}
