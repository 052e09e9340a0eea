import purifier from 'dompurify'
import { isSecureAddress } from '@/core/settings'

const tags = [
  'a',
  'b',
  'blockquote',
  'br',
  'code',
  'del',
  'div',
  'em',
  'figcaption',
  'figure',
  'h1',
  'h2',
  'h3',
  'h4',
  'h5',
  'h6',
  'hr',
  'i',
  'img',
  'li',
  'ol',
  'p',
  'pre',
  's',
  'small',
  'span',
  'strong',
  'sub',
  'sup',
  'table',
  'tbody',
  'td',
  'tfoot',
  'th',
  'thead',
  'tr',
  'u',
  'ul',
]
const attributes = ['alt', 'colspan', 'height', 'href', 'rowspan', 'src', 'start', 'style', 'title', 'width']
/** Allowed CSS properties. Others could cover parts of the page or load files. */
const styles = new Set([
  'background-color',
  'color',
  'font-size',
  'font-style',
  'font-weight',
  'height',
  'line-height',
  'list-style-type',
  'margin',
  'max-width',
  'padding',
  'text-align',
  'text-decoration',
  'text-indent',
  'vertical-align',
  'width',
])

/** Whether a CSS property is allowed. Properties for a single side, such as "margin-top", are allowed if the one for all sides is. */
const isAllowedStyle = (name: string) => styles.has(name) || styles.has(name.replace(/-(top|right|bottom|left|line)$/, ''))

const isPictureData = (address: string) => /^data:image\/(png|jpe?g|gif|webp);/.test(address)

function removeUnsafeStylesAndAddresses(element: Element) {
  const { style } = element as HTMLElement
  if (style) for (const name of [...style]) if (!isAllowedStyle(name)) style.removeProperty(name)
  for (const name of ['href', 'src']) {
    const address = element.getAttribute(name)
    if (address && !isSecureAddress(address) && !isPictureData(address)) element.removeAttribute(name)
  }
  if (element.hasAttribute('href')) {
    element.setAttribute('target', '_blank')
    element.setAttribute('rel', 'noopener noreferrer')
  }
}

/**
 * Returns HTML with only formatted text, lists, tables, pictures and links. Links open in a new tab. Links and pictures keep only addresses
 * that `isSecureAddress` accepts, so not relative ones or "tel:". Pictures also keep data URLs.
 */
export function cleanHtml(html = '') {
  const body = purifier.sanitize(html, {
    ALLOWED_TAGS: tags,
    ALLOWED_ATTR: attributes,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    RETURN_DOM: true,
  })!
  for (const element of body.querySelectorAll('*')) removeUnsafeStylesAndAddresses(element)
  return body.innerHTML
}
