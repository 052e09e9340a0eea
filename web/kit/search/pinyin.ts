import { once } from '@/core/once'

/** `places` has two base-36 digits for each character from U+4E00 on: the index of its pinyin in `syllables`. */
let table: { syllables: string[]; places: string } | undefined

export const loadPinyin = once(async () => {
  const {
    default: { syllables, places },
  } = await import('./table.json')
  table = { syllables: syllables.split(' '), places }
})

/** Returns a character's pinyin, such as "Gu" for "顾", or an empty text for other characters than Chinese ones. */
function getSyllable(character: string) {
  const place = (character.charCodeAt(0) - 0x4e00) * 2
  const syllable = table!.syllables[parseInt(table!.places.slice(place, place + 2), 36)] ?? ''
  return place < 0 ? '' : syllable.charAt(0).toUpperCase() + syllable.slice(1)
}

/**
 * Converts a name to pinyin: "GuKe" for "顾客", "VIP-Gu" for "VIP 顾". Letters and digits stay; other characters, such as punctuation, are
 * left out. The capitals are the initials used to search and group lists. Throws an error if `loadPinyin()` hasn't finished.
 */
export function toPinyinSlug(text: string) {
  if (!table) throw new Error('loadPinyin() must have finished')
  // The table has the usual pronunciation of 重 and 厦, as in 减重 and 大厦.
  return text
    .replaceAll('重庆', 'ChongQing')
    .replaceAll('厦门', 'XiaMen')
    .replace(/[^a-zA-Z\d\- ]/g, getSyllable)
    .replace(/ /g, '-')
    .replace(/-{2,}/g, '-')
}
