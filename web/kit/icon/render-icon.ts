import { h } from 'vue'

/**
 * Renders an icon without a component, for tables that show hundreds of them. `type` is its full name. Its size comes from the style
 * sheet, and screen readers read `word`.
 */
export const renderIcon = (type: string, className?: string, word?: string) =>
  h('svg', { class: className, ...(word ? { role: 'img', 'aria-label': word } : { 'aria-hidden': true }) }, h('use', { href: `#${type}` }))
