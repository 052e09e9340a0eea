import { can } from '../metadata/permissions'
import { useModel } from '../metadata/use-model'

/** Hides as much of a mobile number as the user's permissions require: "138****5678", "*****" */
export function maskMobile(mobile?: string | null) {
  const text = String(mobile ?? '')
  if (can('seeOnlyMaskedMobileNumbers')) return '*****'
  return can('seeMobileNumbers') || text.length < 4 ? text : `${text.slice(0, 3)}****${text.slice(7)}`
}

/** A customer's mobile number as pages show it: masked, or "" if the merchant hides mobile numbers from its staff. */
export const visibleMobile = (mobile?: string | null) =>
  useModel('merchantConfig').value[0]?.isMobileUnvisable === 'N' ? maskMobile(mobile) : ''
