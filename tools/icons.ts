import { existsSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const iconSet = new URL('../node_modules/@tabler/icons/icons/', import.meta.url)

/**
 * Provides `virtual:icons`: an SVG with a symbol for each glyph in the table. With it in the document, `<svg><use
 * href="#GLYPH"/></svg>` draws a glyph, even if the page was opened from a file.
 */
export function icons(glyphs: Record<string, string>): Plugin {
  return {
    name: 'icons',
    resolveId: id => (id === 'virtual:icons' ? '\0virtual:icons' : undefined),
    load(id) {
      if (id !== '\0virtual:icons') return
      const missing: string[] = []
      const symbols = Object.entries(glyphs).map(([glyph, icon]) => {
        const shape = readShape(icon)
        if (!shape) missing.push(`${glyph} (${icon})`)
        return [glyph, shape]
      })
      if (missing.length) this.error(`These glyphs have no icon in the set: ${missing.join(', ')}`)
      return spriteModule(Object.fromEntries(symbols))
    },
  }
}

/** Returns the content of an icon's SVG, or `undefined` if it doesn't exist. Starts with "!" for a filled icon. */
function readShape(icon: string) {
  const solid = icon.endsWith('-filled')
  const file = new URL(solid ? `filled/${icon.slice(0, -7)}.svg` : `outline/${icon}.svg`, iconSet)
  if (!existsSync(file)) return undefined
  const paths = readFileSync(file, 'utf8')
    .match(/<path [^>]*>/g)!
    .filter(path => !path.includes('M0 0h24v24H0z'))
    .map(path => path.replace(/ d="[^"]*"/, shorten).replace(' />', '/>'))
  if (solid) return '!' + paths.join('')
  // merge simple paths into one element
  const plain = paths.flatMap(path => /^<path d="(M[^"]*)"\/>$/.exec(path)?.[1] ?? [])
  return `<path d="${plain.join('')}"/>` + paths.filter(path => !/^<path d="M[^"]*"\/>$/.test(path)).join('')
}

/** Removes unnecessary spaces from path data. */
const shorten = (attribute: string) =>
  attribute
    .replace(/(?<=.) ?([a-zA-Z]) ?(?!=)/g, '$1')
    .replace(/ -/g, '-')
    .replace(/(\.\d+) (?=\.)/g, '$1')

const spriteModule = (shapes: Record<string, string>) => `
const line = 'fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">'
const symbol = ([glyph, shape]) =>
  '<symbol id="' + glyph + '" viewBox="0 0 24 24" ' +
  (shape[0] === '!' ? 'fill="currentColor">' + shape.slice(1) : line + shape) + '</symbol>'
export default '<svg xmlns="http://www.w3.org/2000/svg" style="display:none">' +
  Object.entries(${JSON.stringify(shapes)}).map(symbol).join('') + '</svg>'
`
