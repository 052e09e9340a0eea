import { h, type SVGAttributes } from 'vue'
import type { IconName } from './icon-names'

/**
 * Renders an icon without a component, for tables that show hundreds of icons. The page's style sheet sets the size. Screen readers skip
 * icons without an `aria-label`.
 */
export const renderIcon = (type: IconName, attributes: SVGAttributes = {}) =>
  h(
    'svg',
    { ...(attributes['aria-label'] ? { role: 'img' } : { 'aria-hidden': true }), ...attributes },
    h('use', { href: `#icon-${type}` }),
  )
