import { can } from '../metadata/permissions'
import { useModel } from '../metadata/use-model'

/** Hides digits of a mobile number if the user isn't allowed to see them: "138****5678" or "*****". */
export function maskMobile(mobile?: string | null) {
  const text = String(mobile ?? '')
  if (can('seeOnlyMaskedMobileNumbers')) return '*****'
  return can('seeMobileNumbers') || text.length < 4 ? text : `${text.slice(0, 3)}****${text.slice(7)}`
}

/** Returns a customer's mobile number for display. Empty if the merchant hides mobile numbers from its employees. */
export const visibleMobile = (mobile?: string | null) =>
  useModel('merchantConfig').value[0]?.isMobileUnvisable === 'N' ? maskMobile(mobile) : ''
