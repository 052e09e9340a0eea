import { toPinyinSlug } from './pinyin'

export const getInitials = (text: string) => toPinyinSlug(text).replace(/[^A-Z]/g, '')

/**
 * Returns the indexes of texts that contain the keyword, or whose initials begin with it. Upper and lower case only matter for the texts.
 * `initials` has the result of `getInitials` for each text.
 */
export function findNames(texts: readonly string[], keyword: string, initials: readonly string[] = []) {
  const capitals = keyword.toUpperCase()
  const found: number[] = []
  texts.forEach((text, place) => {
    if (text.includes(keyword) || initials[place]?.startsWith(capitals)) found.push(place)
  })
  return found
}
