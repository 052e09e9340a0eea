import type { Plugin } from 'postcss'

/** Width in pixels of the narrowest window that the app is made for. */
const narrowest = 320

/**
 * Converts lengths with the unit `rpx` in style sheets. The width of the app is 750rpx. Text isn't smaller than in the narrowest window, so
 * that it grows when the user zooms in.
 */
export const rpx: Plugin = {
  postcssPlugin: 'rpx',
  Declaration(declaration) {
    if (!declaration.value.includes('rpx')) return
    const isText = /^(font-size$|--fs-)/.test(declaration.prop)
    declaration.value = declaration.value.replace(/(-?\d*\.?\d+)rpx\b/g, (_, text: string) => {
      const number = Number(text)
      const length = number ? `calc(${number} * var(--rpx))` : '0px'
      return isText ? `max(${length}, ${((number / 750) * narrowest).toFixed(2)}px)` : length
    })
  },
}
