type Measure = (text: string) => number

/** Punctuation that must not begin a line. */
const closing = /^[，。、！？：；）」》…,.!?:;)%]/

/**
 * Returns how many of the first parts fit on a line together, at least one. `fits` gets their joined text, and is called as rarely as
 * possible, because measuring is slow.
 */
function countFitting(parts: string[], fits: (text: string) => boolean) {
  let [fitting, tooMany] = [1, parts.length + 1]
  while (tooMany - fitting > 1) {
    const middle = (fitting + tooMany) >> 1
    if (fits(parts.slice(0, middle).join(''))) fitting = middle
    else tooMany = middle
  }
  return fitting
}

export function cutText(text: string, width: number, measure: Measure) {
  if (measure(text) <= width) return text
  const signs = [...text]
  const count = countFitting(signs, part => measure(`${part}…`) <= width)
  return `${signs.slice(0, count).join('').trimEnd()}…`
}

/**
 * Returns the lines of a text, at most `lines`. Breaks the text between Chinese characters, between the words of other scripts, and within
 * words that are wider than `width`. Truncates the last line if necessary. Punctuation at the end of the other lines can go beyond `width`.
 */
export function wrapText(text: string, width: number, lines: number, measure: Measure) {
  const fits = (part: string) => measure(part) <= width
  const words = text.match(/[\w'’.-]+|\s+|[^\s\w]/gu) ?? []
  let parts = words.flatMap(word => (word.length === 1 || fits(word) ? [word] : [...word]))
  const wrapped: string[] = []
  while (parts.length && wrapped.length < lines - 1) {
    let count = countFitting(parts, fits)
    while (closing.test(parts[count] ?? '')) count++
    wrapped.push(parts.slice(0, count).join('').trim())
    parts = parts.slice(count)
  }
  return parts.length ? [...wrapped, cutText(parts.join('').trim(), width, measure)] : wrapped
}
