import { can } from '@/core/metadata/permissions'
import { isHeadOffice } from '@/core/metadata/roles'
import type { ServiceLog } from '@/core/records/service-log'
import type { SignedInUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

/** The actions of a log, in the order of its menu. */
export type LogAction = 'edit' | 'remove' | 'pin' | 'hide' | 'annotate'

export interface Reader {
  user: SignedInUser
  /** Shops whose logs the employees of other shops can change. */
  openShops: ReadonlySet<Id>
}

type Test = (log: Pick<ServiceLog, 'createUser'>, reader: Reader) => boolean

const always: Test = () => true
const canChange: Test = ({ createUser }, { user, openShops }) => {
  const shopId = createUser?.shopId
  return !shopId || isHeadOffice(user.managerRole) || shopId === user.shopId || openShops.has(shopId)
}

/** Whether an action is offered. An annotation itself can only be changed by its author. */
export const logPermissions: Record<LogAction, Test> = {
  // Users without `editServiceLogs` get a message when they try.
  edit: canChange,
  remove: (log, reader) => can('deleteServiceLogs') && canChange(log, reader),
  pin: canChange,
  hide: always,
  annotate: always,
}
