/** Converts a length in rpx to CSS. The width of the app is 750rpx. */
export const rpx = (length: number) => `calc(${length} * var(--rpx))`

/** Converts a CSS length that may contain rpx, such as "40rpx" or "50%". Returns `undefined` if `length` is empty. */
export const cssLength = (length: string | undefined) => length?.replace(/(-?[\d.]+)rpx/g, (_, number) => rpx(number)) || undefined

/** Whether the app has a fixed width of 375px, because the window is wider than a phone. */
const isFixedSize = () => document.documentElement.classList.contains('fixedSize')

/** Width of the window. Reading it from the window would make the browser calculate the page's layout. */
let lastWidth = 0

export const rpxToPx = (length: number) => length * (isFixedSize() ? 0.5 : (lastWidth || window.innerWidth) / 750)

const columnWidth = 375

/** Zooms the app, which has a fixed width, to the width of the screen if the phone is upright. Otherwise removes the zoom. */
function fitColumn(isUpright: boolean) {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (!viewport) return
  const size = isUpright ? [columnWidth, screen.width / columnWidth] : ['device-width', 1]
  viewport.content = viewport.content.replace(/\bwidth=.*?scale=[\d.]+/, `width=${size[0]}, initial-scale=${size[1]}`)
}

/**
 * Gives the app a fixed width of 375px as soon as the window's width is more than 3/4 of its height, as on a computer. If the window
 * becomes narrower later, the app keeps this width, and phones zoom it to the width of the screen. Does nothing if only the window's height
 * has changed.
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
