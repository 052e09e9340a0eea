import { can } from '@/core/metadata/permissions'
import { isHeadOffice } from '@/core/metadata/roles'
import type { ServiceLog } from '@/core/records/service-log'
import type { SignedInUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

/** What a user can do with a log, in the order of the menu. */
export type LogAction = 'edit' | 'remove' | 'pin' | 'hide' | 'annotate'

export interface Reader {
  user: SignedInUser
  /** Ids of the shops that allow employees of other shops to change their logs. */
  openShops: ReadonlySet<Id>
}

type Permission = (log: Pick<ServiceLog, 'createUser'>, reader: Reader) => boolean

const always: Permission = () => true
const canChange: Permission = ({ createUser }, { user, openShops }) => {
  const shopId = createUser?.shopId
  return !shopId || isHeadOffice(user.managerRole) || shopId === user.shopId || openShops.has(shopId)
}

export const logPermissions: Record<LogAction, Permission> = {
  // Editing is also offered to users without the permission to edit. A tap then shows them a message.
  edit: canChange,
  remove: (log, reader) => can('deleteServiceLogs') && canChange(log, reader),
  pin: canChange,
  hide: always,
  annotate: always,
}
