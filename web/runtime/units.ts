/** A length for inline styles: 750rpx span the page column. */
export const rpx = (length: number) => `calc(${length} * var(--rpx))`

/** A length that a component was given as text, such as "40rpx" or "50%", for inline styles. */
export const cssLength = (length: string | undefined) =>
  length?.replace(/(-?[\d.]+)rpx/g, (_, number) => rpx(number)) || undefined

/** Whether the window is wider than a phone: the app then keeps a phone-wide column, in which 1rpx is half a pixel. */
const isFixedSize = () => document.documentElement.classList.contains('fixedSize')

/** As `fitWindow` has seen it last: who asks the window itself makes it lay out the page. */
let lastWidth = 0

/** A length in pixels, for those who measure or draw. */
export const rpxToPx = (length: number) => length * (isFixedSize() ? 0.5 : (lastWidth || window.innerWidth) / 750)

/** How wide the column is, in pixels, while the window is wider than a phone. */
const columnWidth = 375

/** A phone that has been turned there and back shows the column across its whole screen again. */
function fitColumn(isUpright: boolean) {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (!viewport) return
  const size = isUpright ? [columnWidth, screen.width / columnWidth] : ['device-width', 1]
  viewport.content = viewport.content.replace(/\bwidth=.*?scale=[\d.]+/, `width=${size[0]}, initial-scale=${size[1]}`)
}

/**
 * Switches the fixed column on for windows wider than three quarters of their height; it stays on.
 * The on-screen keyboard only takes height from a phone's window, so a resize of the height alone decides nothing.
 */
export function fitWindow(width = window.innerWidth, height = window.innerHeight) {
  const widthChanged = width !== lastWidth
  lastWidth = width
  if (!widthChanged) return
  const isWide = width / height > 3 / 4
  if (isWide) {
    const root = document.documentElement
    root.classList.add('fixedSize')
    root.style.fontSize = '16px'
  }
  if (isFixedSize()) fitColumn(!isWide)
}
