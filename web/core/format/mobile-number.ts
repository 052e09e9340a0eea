import { can } from '../metadata/permissions'
import { useModel } from '../metadata/use-model'
import { phoneLink } from './phone-number'

/** Whether the merchant lets its employees see customers' mobile numbers, at least with hidden digits. */
export const showsMobiles = () => useModel('merchantConfig').value[0]?.isMobileUnvisable === 'N'

/**
 * Returns a customer's mobile number as the user may read it: "13812345678", "138****5678" or "*****". Returns an empty text if the
 * customer has none, or if the merchant hides all numbers.
 */
export function visibleMobile(mobile?: string | null) {
  const text = String(mobile ?? '')
  if (!text || !showsMobiles()) return ''
  if (can('seeOnlyMaskedMobileNumbers')) return '*****'
  return can('seeMobileNumbers') || text.length < 4 ? text : `${text.slice(0, 3)}****${text.slice(7)}`
}

/**
 * Returns a customer's mobile number for a form in which it can be replaced. Empty if the user may not read all digits. An empty field then
 * means that the number stays.
 */
export const editableMobile = (mobile?: string | null) => (visibleMobile(mobile) === mobile ? mobile : '')

/**
 * Returns the link that calls a customer. Returns `undefined` if there is no number, or if the merchant or the user's permissions hide
 * numbers, because the phone shows the number during the call.
 */
export const callLink = (mobile?: string | null) => (mobile && showsMobiles() && can('seeMobileNumbers') ? phoneLink(mobile) : undefined)
