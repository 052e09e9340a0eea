import type { InterConfig } from '../records/config'
import { metadata } from '../services'
import { phonePatterns } from './phone-patterns'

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
export function isValidPhone(number: string | number, { type, code, merchantInterConfig }: PhoneOptions = {}) {
  const text = String(number)
  if (type === 'fixed') return fixedLine.test(text)
  return (phonePatterns[localeOf(text, code, merchantInterConfig)] ?? phonePatterns['zh-CN']).test(text)
}

/** Returns the address that calls a number. Keeps only digits and "+", since "*" and "#" can change a phone's settings. */
export function phoneLink(number: string | undefined) {
  const digits = number?.replace(/[^\d+]/g, '')
  return digits ? `tel:${digits}` : undefined
}
