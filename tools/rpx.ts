import type { Plugin } from 'postcss'

/** Converts the unit `rpx`: 750rpx are the width of the page column, on phones and in wide windows. */
export const rpx: Plugin = {
  postcssPlugin: 'rpx',
  Declaration(declaration) {
    if (!declaration.value.includes('rpx')) return
    declaration.value = declaration.value.replace(/(-?\d*\.?\d+)rpx\b/g, (_, number: string) =>
      Number(number) === 0 ? '0px' : `calc(${Number(number)} * var(--rpx))`)
  },
}
