import { can } from '@/core/metadata/permissions'
import { isHeadOffice } from '@/core/metadata/roles'
import type { ServiceLog } from '@/core/records/service-log'
import type { SignedInUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

/** What can be done with a log, in the order of its menu. */
export type LogAction = 'edit' | 'remove' | 'pin' | 'hide' | 'annotate'

/** Who looks at a log. */
export interface Reader {
  user: SignedInUser
  /** Shops that let the staff of others change their logs. */
  openShops: ReadonlySet<Id>
}

type Right = (log: Pick<ServiceLog, 'createUser'>, reader: Reader) => boolean

const everybody: Right = () => true
/** Head office, the author's colleagues, and others where her shop lets them. */
const whoMayChange: Right = ({ createUser }, { user, openShops }) => {
  const shopId = createUser?.shopId
  return !shopId || isHeadOffice(user.managerRole) || shopId === user.shopId || openShops.has(shopId)
}

/** To whom each action is offered. A remark itself belongs to its author. */
export const logPermissions: Record<LogAction, Right> = {
  // Who lacks the permission to edit is told so when she tries.
  edit: whoMayChange,
  remove: (log, reader) => can('deleteServiceLogs') && whoMayChange(log, reader),
  pin: whoMayChange,
  hide: everybody,
  annotate: everybody,
}
