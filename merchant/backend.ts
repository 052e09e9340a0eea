import type { Id } from '@/core/wire'
import { openAccounts, type Accounts } from './accounts'
import { createFaults, type Faults } from './faults'
import { openSalons, type Salon } from './salon/salon'
import { createSessions, type Sessions } from './sessions'
import { createSockets, type Sockets } from './sockets'
import { createUploads, type Uploads } from './uploads'
import { createWecom, type Wecom } from './wecom'

/** What the server keeps while it runs; everything is gone when it stops. */
export interface Backend {
  salons: Map<Id, Salon>
  accounts: Accounts
  sessions: Sessions
  sockets: Sockets
  uploads: Uploads
  wecom: Wecom
  faults: Faults
  /** The latest reports of the web app's monitoring. */
  reports: unknown[]
}

export async function createBackend(tokenLife: number): Promise<Backend> {
  const salons = openSalons(Date.now())
  const accounts = await openAccounts(salons.values())
  return {
    salons,
    accounts,
    sessions: createSessions(tokenLife),
    sockets: createSockets(),
    uploads: createUploads(),
    wecom: createWecom(accounts),
    faults: createFaults(),
    reports: [],
  }
}
