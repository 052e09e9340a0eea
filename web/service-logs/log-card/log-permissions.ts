import { can } from '@/core/metadata/permissions'
import { isHeadOffice } from '@/core/metadata/roles'
import type { ServiceLog } from '@/core/records/service-log'
import type { SignedInUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

/** The actions for a log, in the order of its menu. */
export type LogAction = 'edit' | 'remove' | 'pin' | 'hide' | 'annotate'

export interface Reader {
  user: SignedInUser
  /** Shops that allow employees of other shops to change their logs. */
  openShops: ReadonlySet<Id>
}

type Permission = (log: Pick<ServiceLog, 'createUser'>, reader: Reader) => boolean

const always: Permission = () => true
/** Allows head office, employees of the author's shop, and others if that shop permits it. */
const canChange: Permission = ({ createUser }, { user, openShops }) => {
  const shopId = createUser?.shopId
  return !shopId || isHeadOffice(user.managerRole) || shopId === user.shopId || openShops.has(shopId)
}

/** Whether an action is offered. Annotations can only be changed by their author. */
export const logPermissions: Record<LogAction, Permission> = {
  // Without the permission to edit, tapping it shows a message.
  edit: canChange,
  remove: (log, reader) => can('deleteServiceLogs') && canChange(log, reader),
  pin: canChange,
  hide: always,
  annotate: always,
}
