import { once } from '../cures/once'

/** The reading of every character from U+4E00 on, as a two-digit number (base 36) into the list of syllables. */
let table: { syllables: string[]; places: string } | undefined

/** Fetches the table of readings. `toPinyinSlug` works from then on. */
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
 * A text in Latin letters, each Chinese character as its syllable with a capital: "顾客" is "GuKe". The capitals are
 * the text's initials, by which lists are searched and grouped. Await `loadPinyin()` before.
 */
export function toPinyinSlug(text: string) {
  if (!table) throw new Error('loadPinyin() must have finished')
  return text
    .replace(/[^a-zA-Z\d\- ]/g, readingOf)
    .replace(/ /g, '-')
    .replace(/-{2,}/g, '-')
}
