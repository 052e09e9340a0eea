/*
 * Checks that one mobile number is shown, put into a form and called consistently under each mix
 * of permissions and merchant setting.
 */
import { expect, test } from 'vitest'
import type { Permission } from '../metadata/permissions'
import { onlyPermissions } from '../metadata/test-permissions'
import { provideStandIns, readAlways } from '../test-services'
import { callLink, editableMobile, visibleMobile } from './mobile-number'

// A form starts with the number only if it is shown unchanged, so "138****5678" gives an empty
// field, while "123" is too short to mask and stays. Rows without a sixth entry expect no link.
test.each<[Permission[], string, string | undefined, string, string, string?]>([
  [[], 'N', '13812345678', '138****5678', ''],
  [[], 'N', '123', '123', '123'],
  [[], 'N', undefined, '', ''],
  [['seeMobileNumbers'], 'N', '13812345678', '13812345678', '13812345678', 'tel:13812345678'],
  [['seeMobileNumbers', 'seeOnlyMaskedMobileNumbers'], 'N', '13812345678', '*****', '', 'tel:13812345678'],
  [['seeMobileNumbers'], 'Y', '13812345678', '', ''],
])(
  'with the permissions %j, and hidden by the merchant: %s, %s reads "%s", starts a form with "%s" and is called as %s',
  (granted, hides, mobile, text, start, call) => {
    const read = readAlways([{ isMobileUnvisable: hides }])
    // Must come before the three calls, which read the permissions and the setting at once.
    provideStandIns({ metadata: { getPermissions: () => onlyPermissions(...granted), read } })
    expect([visibleMobile(mobile), editableMobile(mobile), callLink(mobile)]).toEqual([text, start, call])
  },
)
