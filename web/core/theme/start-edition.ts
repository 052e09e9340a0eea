import { parseJson } from '../json'
import { text } from '../request/shape'
import { getQueryVariable } from '../start-address'
import type { StorageWrapper } from '../storage'

/**
 * Stores the edition to start with: the one in the address, otherwise that of the last sign-in, otherwise the last one used. The edition
 * "qyr" in the address doesn't replace "velumira", because both are editions of Quorvia with different colours.
 * If no edition is known, stores nothing.
 */
export function chooseStartEdition(db: StorageWrapper) {
  const last = parseJson<{ version?: string } | null>(db.getItem('qyr_crm_themeColor'))?.version
  const named = getQueryVariable('tvs')
  const chosen = named || db.getItem('qyr_crm_LOGIN_themeColor', text)
  const version = named === 'qyr' && last === 'velumira' ? last : chosen
  if (version) db.setItem('qyr_crm_themeColor', JSON.stringify({ version }))
}
