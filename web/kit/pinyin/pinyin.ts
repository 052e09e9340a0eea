import { once } from '../requests/once'

/** The reading of each character from U+4E00 on: two digits (base 36), an index of the list of syllables. */
let table: { syllables: string[]; places: string } | undefined

/** Loads the table that `toPinyinSlug` needs. */
export const loadPinyin = once(async () => {
  const { default: { syllables, places } } = await import('./table.json')
  table = { syllables: syllables.split(' '), places }
})

function readingOf(character: string) {
  const place = (character.charCodeAt(0) - 0x4e00) * 2
  const syllable = table!.syllables[parseInt(table!.places.slice(place, place + 2), 36)] ?? ''
  return place < 0 ? '' : syllable.charAt(0).toUpperCase() + syllable.slice(1)
}

/**
 * Converts Chinese characters to pinyin syllables with capitals: "GuKe" for "顾客". The capitals are the initials used to search
 * and group lists. Call `loadPinyin()` first.
 */
export function toPinyinSlug(text: string) {
  if (!table) throw new Error('loadPinyin() must have finished')
  return text
    .replace(/[^a-zA-Z\d\- ]/g, readingOf)
    .replace(/ /g, '-')
    .replace(/-{2,}/g, '-')
}
