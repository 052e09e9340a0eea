import { toPinyinSlug } from '../pinyin/pinyin'

/** The capitals of a text's pinyin: those of 美容师 are MRS. */
export const initialsOf = (text: string) => toPinyinSlug(text).replace(/[^A-Z]/g, '')

/** The places of the texts that hold the keyword, or whose initials begin with it. */
export function findRows(texts: readonly string[], keyword: string, initials: readonly string[] = []) {
  const capitals = keyword.toUpperCase()
  const found: number[] = []
  texts.forEach((text, place) => {
    if (text.includes(keyword) || initials[place]?.startsWith(capitals)) found.push(place)
  })
  return found
}
