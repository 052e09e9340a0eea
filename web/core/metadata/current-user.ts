import { computed } from 'vue'
import { fetchStaffUser } from '../calls/signed-in'
import { resetUserState } from '../per-user'
import type { Monitor } from '../monitor/monitor'
import type { PermissionMap } from '../records/sign-in'
import type { ManagerRole, PositionNo, SignedInUser } from '../records/staff'
import type { RequestClient } from '../request/client'
import { determineRole } from '../session/role'
import type { Id } from '../wire'
import type { Configuration } from './configuration'
import { maskPermissions } from './permission-map'
import { namePositions, type PositionNames } from './positions'
import type { MetadataState } from './state'

interface Needs {
  request: RequestClient
  monitor: Monitor
  state: MetadataState
  configuration: Configuration
}

const definedFields = (user: SignedInUser): SignedInUser =>
  Object.fromEntries(Object.entries(user).filter(([, value]) => value !== undefined))

/** The signed-in user, the user's shops and permissions. All of them are reactive. */
export function createCurrentUser({ request, monitor, state: { held, change }, configuration }: Needs) {
  const permissions = computed(() => maskPermissions(held.authorityConfig, held.maskedFor))
  const positionNames = computed(() => namePositions(configuration.read('shop'), configuration.read('position')))
  let pending: { user: SignedInUser; result: Promise<SignedInUser> } | undefined

  /**
   * Returns the signed-in user, after loading the staff record if it is missing, as it is after a sign-in. If the server refuses the
   * request, returns the user without the record's fields. Rejects if there is no response, or if nobody is signed in.
   */
  async function getUser(): Promise<SignedInUser> {
    const { user } = held
    if (user.status) return user
    if (pending?.user === user) return pending.result
    const current = { user, result: loadStaffRecord(user) }
    pending = current
    try {
      return await current.result
    } finally {
      if (pending === current) pending = undefined
    }
  }

  /**
   * Loads and stores a user's staff record, and returns the complete user. If another user has signed in before the response arrives,
   * returns that user instead.
   */
  async function loadStaffRecord(user: SignedInUser): Promise<SignedInUser> {
    const { merchantId } = held
    if (!merchantId) throw new Error('未选择商户，请重新登录')
    try {
      const reply = await fetchStaffUser(request, { merchantId, id: user.id })
      if (held.user !== user) return await getUser()
      if (reply && reply.content) {
        const managerRole = determineRole(reply.content, user.managerRole)
        setUser({ ...reply.content, ...definedFields(user), managerRole })
      }
      return held.user
    } catch (error) {
      monitor.sendAppError(error, 'getUser')
      throw error
    }
  }

  function setUser(user: SignedInUser) {
    const { managerRole } = held.user
    if (managerRole && user.managerRole !== managerRole) resetUserState()
    change({ user, maskedFor: user.managerRole ?? held.maskedFor })
  }

  /**
   * Returns the shop's name for a position, such as "美容师". For several positions, returns a record of names. Without `shopId`, uses the
   * user's shop. Returns an empty text if the shop is unknown.
   */
  function getPositionByShopId(position: PositionNo, shopId?: Id): string
  function getPositionByShopId(positions: readonly PositionNo[], shopId?: Id): string | PositionNames
  function getPositionByShopId(positions: PositionNo | readonly PositionNo[], shopId: Id = 0): string | PositionNames {
    const names = positionNames.value[shopId > 0 ? shopId : (held.user.shopId ?? 0)]
    if (!names) return ''
    const wanted: PositionNo[] = [positions].flat()
    return wanted.length > 1 ? (Object.fromEntries(wanted.map(no => [no, names[no]])) as PositionNames) : names[wanted[0]!]
  }

  return {
    getUser,
    setUser,
    /** Returns the signed-in user without loading the staff record, so some fields may be missing. */
    getMuser: () => held.user,
    /** Returns the ids of the shops that a user of head office can see. Empty if all. */
    getShopAssigned: () => held.shopAssigned,
    setShopAssigned: (shopAssigned: Id[]) => change({ shopAssigned }),
    /** Returns the permissions by their codes. To check a permission, call `can('…')`. */
    getPermissions: () => permissions.value,
    /** Stores the permissions that the merchant has granted. `maskedFor` is the role whose restrictions apply to them. */
    setConfig: (authorityConfig: PermissionMap, maskedFor?: ManagerRole) => change({ authorityConfig, maskedFor }),
    getPositionByShopId,
  }
}
