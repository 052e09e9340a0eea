import type { Advert } from '@/dashboard/records/advert'
import type { Id } from '@/core/wire'
import { createCaptchas, type Captchas } from './sign-in/captcha/captchas'
import { createFaults, type Faults } from './controls/faults'
import { openSalons, type DemoSize } from './demo/demo-salon'
import type { Salon } from './salon/salon'
import { createCodes, type Codes } from './scan/codes'
import { createSharedForms, type SharedForms } from './customers/shared-forms'
import { openAccounts, type Accounts } from './sign-in/accounts'
import { createSessions, type Sessions } from './sign-in/sessions'
import { createWecom, type Wecom } from './sign-in/wecom-users'
import { createSockets, type Sockets } from './sockets'
import { createUploadStore, type Uploads } from './uploads'

/** State of the server, which is lost when the server stops. */
export interface Backend {
  salons: Map<Id, Salon>
  accounts: Accounts
  captchas: Captchas
  sessions: Sessions
  sockets: Sockets
  uploads: Uploads
  sharedForms: SharedForms
  codes: Codes
  /** What the app's makers show on the home page: adverts, and whether there is a notice of a new version. */
  platform: { adverts: Advert[]; announcesVersion: boolean }
  wecom: Wecom
  faults: Faults
}

/**
 * Creates the server's state with the demo salons, which are "large" without `size`. `tokenLife` is the time for which access tokens are
 * valid, in seconds.
 */
export async function createBackend(tokenLife: number, size?: DemoSize): Promise<Backend> {
  const salons = openSalons(Date.now(), size)
  const accounts = await openAccounts(salons.values())
  return {
    salons,
    accounts,
    captchas: createCaptchas(),
    sessions: createSessions(tokenLife),
    sockets: createSockets(),
    uploads: createUploadStore(),
    sharedForms: createSharedForms(),
    codes: createCodes(),
    platform: { adverts: [], announcesVersion: false },
    wecom: createWecom(accounts),
    faults: createFaults(),
  }
}
