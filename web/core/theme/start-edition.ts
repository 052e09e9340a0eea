import { parseJson } from '../json'
import { getQueryVariable } from '../start-address'
import type { StorageWrapper } from '../storage'

/**
 * Decides with which edition the app starts: the one the address names, else the one chosen at sign-in, else the last.
 * It is stored, and the theme service, created next, applies it.
 */
export function chooseStartEdition(db: StorageWrapper) {
  const last = parseJson<{ version?: string } | null>(db.getItem('qyr_crm_themeColor'))?.version
  const named = getQueryVariable('tvs')
  // Both carry the product's own name; links made for it must not take the colours from those who have the other.
  const chosen = named || db.getItem<string>('qyr_crm_LOGIN_themeColor')
  const version = named === 'qyr' && last === 'velumira' ? last : chosen
  if (version) db.setItem('qyr_crm_themeColor', JSON.stringify({ version }))
}
