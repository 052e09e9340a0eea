import type { Customer } from './salon/records'

/** The first character of each initial, in the order that Chinese readers sort names. */
const firsts = [...'阿八嚓哒额发旮哈击喀垃妈拿哦啪七然仨他挖夕压匝']
const letters = 'abcdefghjklmnopqrstwxyz'

export const byName = new Intl.Collator('zh-Hans-CN')

/** Those met so far; family names can be read otherwise than the character alone. */
const known = new Map(Object.entries({ 曾: 'z', 单: 's', 解: 'x', 仇: 'q', 查: 'z' }))

function initialOf(character: string) {
  if (character < '\u4e00') return character
  const initial = known.get(character)
    ?? letters[firsts.filter(first => byName.compare(first, character) <= 0).length - 1] ?? ''
  known.set(character, initial)
  return initial
}

const initialsOf = (name: string) => [...name.toLowerCase()].map(initialOf).join('')

/** What somebody types to find a customer: a part of her name, file number or mobile, or the initials of her name. */
export function keywordFilter(typed: string) {
  const keyword = typed.replace(/\s/g, '').toLowerCase()
  const isInitials = /^[a-z]+$/.test(keyword)
  return ({ name, no, mobile }: Customer) =>
    name.toLowerCase().includes(keyword) || no.toLowerCase().includes(keyword) || mobile.includes(keyword)
    || (isInitials && initialsOf(name).includes(keyword))
}
