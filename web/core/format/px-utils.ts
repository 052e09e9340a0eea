import { uuid } from './values'

type Length = number | string

const round = (value: number, decimals: number) => Number(value.toFixed(decimals))

/** Small helpers of old acquaintance: lengths (a rem is 37.5 px), look-ups in lists, grouped figures. */
export const pxUtils = {
  px2rem(value: Length, base = 37.5, decimals = 6) {
    const rem = round(parseFloat(String(value)) / base, decimals)
    return rem ? `${rem}rem` : '0'
  },

  rem2px(value: Length, base = 37.5, decimals = 6) {
    const px = round(parseFloat(String(value)) * base, decimals)
    return px ? `${px}px` : '0'
  },

  /** A length of the design in CSS pixels. */
  setPx: (size = 37.5) => size / 2,

  isPc: () => !/.(Android|iPhone|Windows Phone|iPad|iPod)/.test(navigator.userAgent),

  /**
   * The first element whose `key` is the value (2 finds "2"), or, with `field`, the first such field that isn't empty:
   * the empty text when all are, nothing when no element fits.
   */
  getOtherValue(value: unknown, key: string, list: readonly object[], field?: string) {
    const fitting = (list as Record<string, unknown>[]).filter(item => String(item[key]) === String(value))
    if (!field) return fitting[0]
    const filled = fitting.find(item => item[field] || item[field] === 0)
    return filled ? filled[field] : fitting.length ? '' : undefined
  },

  uuid,

  /** The figure with a comma before every three digits of its whole part. */
  thousandth: (value: Length) => String(value).replace(/\d+/, whole => whole.replace(/\B(?=(\d{3})+$)/g, ',')),
}
