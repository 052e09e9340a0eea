import type { Customer } from '../salon/records'

/** First character for each of the `letters`, in a dictionary sorted by pinyin. */
const firsts = [...'阿八嚓哒额发旮哈击喀垃妈拿哦啪七然仨他挖夕压匝']
const letters = 'abcdefghjklmnopqrstwxyz'

/** Compares Chinese texts by their pinyin, for sorting. */
export const byName = new Intl.Collator('zh-Hans-CN')

/**
 * First letters of characters that are pronounced differently in family names. Other characters are added when they are first
 * looked up.
 */
const initials = new Map(Object.entries({ 曾: 'z', 单: 's', 解: 'x', 仇: 'q', 查: 'z' }))

function findInitial(character: string) {
  if (character < '\u4e00') return character
  const initial = initials.get(character) ?? letters[firsts.filter(first => byName.compare(first, character) <= 0).length - 1] ?? ''
  initials.set(character, initial)
  return initial
}

/** Returns the first letters of the pinyin of a name's characters, such as "tf" for "谭霏". */
const initialsOf = (name: string) => [...name.toLowerCase()].map(findInitial).join('')

/**
 * Returns a filter for customers whose name, number, mobile number or pinyin initials contain the text. An empty text matches all
 * customers.
 */
export function keywordFilter(typed: string) {
  const normalize = (text: string) => text.replace(/\s/g, '').toLowerCase()
  const keyword = normalize(typed)
  const isInitials = /^[a-z]+$/.test(keyword)
  return ({ name, no, mobile }: Customer) =>
    normalize(name).includes(keyword)
    || no.toLowerCase().includes(keyword)
    || mobile.includes(keyword)
    || (isInitials && initialsOf(normalize(name)).includes(keyword))
}
