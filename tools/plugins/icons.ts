import { existsSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const iconSet = new URL('../../node_modules/@tabler/icons/icons/', import.meta.url)
const outline = 'fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"'

/**
 * Provides the module `virtual:icons`: an SVG that contains all icons of the app. After it has been added to the page,
 * `<svg><use href="#icon-NAME"/></svg>` shows an icon.
 */
export function icons(names: readonly string[]): Plugin {
  return {
    name: 'icons',
    resolveId: id => (id === 'virtual:icons' ? '\0virtual:icons' : undefined),
    load(id) {
      if (id !== '\0virtual:icons') return
      const missing = names.filter(name => !existsSync(fileOf(name)))
      if (missing.length) this.error(`The icon set doesn't contain ${missing.join(', ')}`)
      const symbols = names.map(createSymbol).join('')
      return `export default ${JSON.stringify(`<svg xmlns="http://www.w3.org/2000/svg" style="display:none">${symbols}</svg>`)}`
    },
  }
}

const isFilled = (icon: string) => icon.endsWith('-filled')
const fileOf = (icon: string) => new URL(isFilled(icon) ? `filled/${icon.slice(0, -7)}.svg` : `outline/${icon}.svg`, iconSet)

function createSymbol(name: string) {
  // Removes the transparent square that is part of each icon.
  const paths = readFileSync(fileOf(name), 'utf8')
    .match(/<path d=[^>]*>/g)!
    .join('')
  return `<symbol id="icon-${name}" viewBox="0 0 24 24" ${isFilled(name) ? 'fill="currentColor"' : outline}>${paths}</symbol>`
}
