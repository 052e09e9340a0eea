import type { Plugin } from 'postcss'

/** Converts lengths with the unit `rpx` in style sheets. The width of the app is 750rpx. */
export const rpx: Plugin = {
  postcssPlugin: 'rpx',
  Declaration(declaration) {
    if (!declaration.value.includes('rpx')) return
    declaration.value = declaration.value.replace(/(-?\d*\.?\d+)rpx\b/g, (_, number: string) =>
      Number(number) === 0 ? '0px' : `calc(${Number(number)} * var(--rpx))`,
    )
  },
}
