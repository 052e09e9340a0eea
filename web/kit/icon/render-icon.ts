import { h, type SVGAttributes } from 'vue'
import type { IconName } from './glyphs'

/** Adds the prefix that short names of icons lack: "down" is "qyr-weworkdown". */
export const fullIconName = (type: IconName | '') => (/case_icon|qyr-wework/.test(type) ? type : `qyr-wework${type}`)

/**
 * Renders an icon without a component, for tables that show hundreds of icons. The page's style sheet sets the size. Screen readers skip
 * icons without an `aria-label`.
 */
export const renderIcon = (type: IconName, attributes: SVGAttributes = {}) =>
  h(
    'svg',
    { ...(attributes['aria-label'] ? { role: 'img' } : { 'aria-hidden': true }), ...attributes },
    h('use', { href: `#${fullIconName(type)}` }),
  )
