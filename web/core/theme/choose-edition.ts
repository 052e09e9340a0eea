import { isBeautician } from '../metadata/roles'
import type { SignedInUser } from '../records/staff'
import { db, theme } from '../services'

/**
 * Applies the user's edition and stores it for the next start: "qyrycb" in maternity centres, otherwise "qyr" for beauticians and
 * "velumira" for all others. Outside maternity centres, editions of partner companies stay.
 */
export function chooseEdition({ versionTheme, managerRole }: SignedInUser) {
  if (versionTheme === 'MATERNITY') {
    db.removeItem('qyr_crm_themeColor')
    db.setItem('qyr_crm_LOGIN_themeColor', 'qyrycb')
    return theme.init({ themeVersion: 'qyrycb' })
  }
  db.removeItem('qyr_crm_LOGIN_themeColor')
  if (!['qyr', 'velumira', 'qyrycb'].includes(theme.version)) return
  if (isBeautician(managerRole)) {
    if (theme.versionMap !== 'qyr') theme.init({ themeVersion: 'qyr' }, true)
  } else if (theme.versionMap !== 'vlm') {
    db.removeItem('qyr_crm_themeColor')
    theme.init({ themeVersion: 'velumira' })
  }
}
