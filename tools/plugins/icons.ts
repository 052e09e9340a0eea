import { existsSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const iconSet = new URL('../../node_modules/@tabler/icons/icons/', import.meta.url)
const outline = 'fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"'

/**
 * Provides the module `virtual:icons`: an SVG that contains all icons of the app. After it has been added to the page,
 * `<svg><use href="#NAME"/></svg>` shows an icon.
 */
export function icons(glyphs: Record<string, string>): Plugin {
  return {
    name: 'icons',
    resolveId: id => (id === 'virtual:icons' ? '\0virtual:icons' : undefined),
    load(id) {
      if (id !== '\0virtual:icons') return
      const missing = Object.entries(glyphs).filter(([, icon]) => !existsSync(fileOf(icon)))
      if (missing.length) this.error(`These glyphs have no icon in the set: ${missing.map(pair => pair.join(' → ')).join(', ')}`)
      const symbols = Object.entries(glyphs)
        .map(([glyph, icon]) => createSymbol(glyph, icon))
        .join('')
      return `export default ${JSON.stringify(`<svg xmlns="http://www.w3.org/2000/svg" style="display:none">${symbols}</svg>`)}`
    },
  }
}

const isFilled = (icon: string) => icon.endsWith('-filled')
const fileOf = (icon: string) => new URL(isFilled(icon) ? `filled/${icon.slice(0, -7)}.svg` : `outline/${icon}.svg`, iconSet)

function createSymbol(glyph: string, icon: string) {
  // Removes the transparent square that is part of each icon.
  const paths = readFileSync(fileOf(icon), 'utf8')
    .match(/<path d=[^>]*>/g)!
    .join('')
  return `<symbol id="${glyph}" viewBox="0 0 24 24" ${isFilled(icon) ? 'fill="currentColor"' : outline}>${paths}</symbol>`
}
