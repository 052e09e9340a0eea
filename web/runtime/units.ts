/** Converts rpx to a CSS length. The app is 750rpx wide. */
export const rpx = (length: number) => `calc(${length} * var(--rpx))`

/** Converts the rpx in a CSS length, such as "40rpx" or "50%". */
export const cssLength = (length: string | undefined) =>
  length?.replace(/(-?[\d.]+)rpx/g, (_, number) => rpx(number)) || undefined

/** Whether the app is a column of 375px, because the window is wider than a phone. */
const isFixedSize = () => document.documentElement.classList.contains('fixedSize')

/** As of the last `fitWindow`: reading it from the window makes the browser calculate the page's layout. */
let lastWidth = 0

/** Converts rpx to pixels. */
export const rpxToPx = (length: number) => length * (isFixedSize() ? 0.5 : (lastWidth || window.innerWidth) / 750)

/** In pixels. */
const columnWidth = 375

/** Lets the column fill the screen again after a phone has been turned to landscape and back. */
function fitColumn(isUpright: boolean) {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (!viewport) return
  const size = isUpright ? [columnWidth, screen.width / columnWidth] : ['device-width', 1]
  viewport.content = viewport.content.replace(/\bwidth=.*?scale=[\d.]+/, `width=${size[0]}, initial-scale=${size[1]}`)
}

/**
 * Switches to a column of fixed width if the window is wider than three quarters of its height, for good. Ignores changes of the
 * height alone, which the on-screen keyboard causes.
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
