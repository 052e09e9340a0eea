import type { Plugin } from 'postcss'

/** Lets styles say `28rpx`: 750 of them span the page column, on a phone and in the fixed column of a wide window alike. */
export const rpx: Plugin = {
  postcssPlugin: 'rpx',
  Declaration(declaration) {
    if (!declaration.value.includes('rpx')) return
    declaration.value = declaration.value.replace(/(-?\d*\.?\d+)rpx\b/g, (_, number: string) =>
      Number(number) === 0 ? '0px' : `calc(${Number(number)} * var(--rpx))`)
  },
}
