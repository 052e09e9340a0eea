import { toPinyinSlug } from '../pinyin/pinyin'

/** The initials of a text's pinyin: "MRS" for 美容师. */
export const initialsOf = (text: string) => toPinyinSlug(text).replace(/[^A-Z]/g, '')

/** Returns the indexes of texts that contain the keyword, or whose initials begin with it. */
export function findRows(texts: readonly string[], keyword: string, initials: readonly string[] = []) {
  const capitals = keyword.toUpperCase()
  const found: number[] = []
  texts.forEach((text, place) => {
    if (text.includes(keyword) || initials[place]?.startsWith(capitals)) found.push(place)
  })
  return found
}
