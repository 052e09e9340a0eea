import type { InterConfig } from '../records/config'
import { metadata } from '../services'
import { phonePatterns } from './phone-patterns'

interface PhoneOptions {
  type?: 'fixed'
  /**
   * Selects the pattern to check: a country code ("0086", "001"), a locale such as "he-IL", "login" for any account's number, or
   * "isLimitMobile" for the pattern that the merchant has chosen.
   */
  code?: string
  /** Formats of the merchant's country. They are only used until the configuration, which also contains them, has loaded. */
  merchantInterConfig?: InterConfig
}

const locales: Record<string, string> = {
  login: 'unformatted',
  '001': 'en-US',
  en: 'en-US',
  '0086': 'zh-CN',
  zh: 'zh-CN',
}

function chooseLocale(number: string, code: string | undefined, given: InterConfig = {}) {
  if (code && code !== 'isLimitMobile') return locales[code] ?? code
  const { countryCode, isLimitMobile } = { ...given, ...metadata.getInterConfig() }
  if (code && isLimitMobile === 'N') return 'unformatted'
  return countryCode === 'US' || (code && number.length === 10) ? 'en-US' : 'zh-CN'
}

const fixedLine = /^(\+\d{2}-)?0\d{2,3}-\d{7,8}$/

/** Whether a text is a valid phone number: by default a mobile number of the merchant's country. */
export function isValidPhone(number: string | number, { type, code, merchantInterConfig }: PhoneOptions = {}) {
  const text = String(number)
  if (type === 'fixed') return fixedLine.test(text)
  return (phonePatterns[chooseLocale(text, code, merchantInterConfig)] ?? phonePatterns['zh-CN']!).test(text)
}

/**
 * Returns the link that calls a number, or `undefined` if there is none. Keeps only digits and "+", because codes with "*" and "#" can
 * change the phone's settings.
 */
export function phoneLink(number: string | undefined) {
  const digits = number?.replace(/[^\d+]/g, '')
  return digits ? `tel:${digits}` : undefined
}

/** Groups the 10 or 11 digits of the service hotline, such as "400-800-1234". Returns any other text unchanged. */
export const formatHotline = (hotline: string) => hotline.replace(/^(\d{3})(\d{3,4})(\d{4})$/, '$1-$2-$3')
