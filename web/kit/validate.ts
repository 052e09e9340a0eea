import type { InterConfig } from '@/core/metadata/models'
import { metadata } from '@/core/services'
import { phonePatterns } from './phone-patterns'

type Text = string | number

const test = (pattern: RegExp) => (text: Text) => pattern.test(String(text))

/** Only letters and digits; nothing typed passes as well. */
export const isAlphanumeric = test(/^[A-Za-z\d]*$/)
export const isNonNegativeInteger = test(/^\d+$/)
export const isSignedDecimal = test(/^[+-]?\d+(\.\d+)?$/)
export const isPositiveInteger = test(/^(?!0$)\d+$/)
export const isMoneyAmount = test(/^\d+(\.\d{1,2})?$/)
export const isFourDigitCode = test(/^\d{4}$/)

const readsAsNumber = test(/^\s*[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?\s*$/i)

/** An amount set right while it is typed: no letters, no more decimals and no more money than allowed. */
export function clampDecimal(value: Text, decimals = 2, maximum = 100): Text {
  let text = String(value)
  while (text && !readsAsNumber(text)) text = text.slice(0, -1)
  if (!text) return text
  const limit = maximum >= 0 ? Number(maximum) : 100
  const places = [0, 1, 2].includes(decimals) ? decimals : 2

  if (!places || !text.includes('.')) return Math.min(Math.max(parseInt(text) || 0, 0), limit)
  const [whole, fraction] = text.replace(/[^\d.]/g, '').split('.')
  const amount = `${whole || 0}.${fraction.slice(0, places)}`
  return Number(`${whole || 0}.${fraction}`) > limit ? limit : amount
}

interface PhoneOptions {
  type?: 'fixed'
  /** "login", "isLimitMobile", a dialling region ("0086", "001") or a locale. */
  code?: string
  /** The merchant's settings, for when they are not loaded yet. */
  merchantInterConfig?: InterConfig
}

const locales: Record<string, string> = {
  login: 'unformatted',
  '001': 'en-US',
  en: 'en-US',
  '0086': 'zh-CN',
  zh: 'zh-CN',
}

function localeOf(number: string, code: string | undefined, given: InterConfig = {}) {
  if (code && code !== 'isLimitMobile') return locales[code] ?? code
  const { countryCode, isLimitMobile } = { ...given, ...metadata.getInterConfig() }
  if (code && isLimitMobile === 'N') return 'unformatted'
  return countryCode === 'US' || (code && number.length === 10) ? 'en-US' : 'zh-CN'
}

const fixedLine = /^(\+\d{2}-)?0\d{2,3}-\d{7,8}$/

/** Whether a text can be a telephone number: a mobile of the merchant's country unless said otherwise. */
export function isValidPhone(number: Text, { type, code, merchantInterConfig }: PhoneOptions = {}) {
  const text = String(number)
  if (type === 'fixed') return fixedLine.test(text)
  return (phonePatterns[localeOf(text, code, merchantInterConfig)] ?? phonePatterns['zh-CN']).test(text)
}
