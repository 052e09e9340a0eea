/** Returns the width of a text in the font that is being drawn with. */
export type Measure = (text: string) => number

/** Marks that must not begin a line. */
const closing = /^[，。、！？：；）」》…,.!?:;)%]/

/** Cuts a text to a width and ends it with an ellipsis. */
export function cutText(text: string, width: number, measure: Measure) {
  if (measure(text) <= width) return text
  const signs = [...text]
  while (signs.length && measure(`${signs.join('')}…`) > width) signs.pop()
  return `${signs.join('').trimEnd()}…`
}

/** Breaks a text into lines: between Chinese characters, and between words of other scripts if they fit on a line. */
export function wrapText(text: string, width: number, lines: number, measure: Measure) {
  const wrapped: string[] = []
  let line = ''
  const parts = (text.match(/[\w'’.-]+|\s+|[^\s\w]/gu) ?? []).flatMap(part => (measure(part) > width ? [...part] : [part]))
  for (const [index, part] of parts.entries()) {
    if (measure(line + part) <= width || closing.test(part)) line += part
    else if (wrapped.length === lines - 1) return [...wrapped, cutText(line + parts.slice(index).join(''), width, measure)]
    else {
      wrapped.push(line.trimEnd())
      line = part.trimStart()
    }
  }
  return [...wrapped, cutText(line, width, measure)]
}
