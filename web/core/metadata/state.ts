import { markRaw, shallowReactive } from 'vue'
import { onAppHide } from '@/runtime/app-events'
import { whenIdle } from '@/runtime/idle'
import type { Environment } from '../environment'
import type { PermissionMap } from '../records/sign-in'
import type { ManagerRole, SignedInUser } from '../records/staff'
import type { StorageWrapper } from '../storage'
import type { Id } from '../wire'
import type { Models } from './models'

export type Fields = Record<string, unknown>
export type Stamps = Record<string, number | undefined>

/** What the phone stores about the merchant and the signed-in user. */
export interface MetadataSnapshot {
  metadata: Models
  /** Versions of the loaded models, and the newest versions that the server has announced. */
  lastMetaTs: Stamps
  nowMetaTs: Stamps
  merchantId: Id
  user: SignedInUser
  shopAssigned: Id[]
  /** As granted by the merchant. What the user's role never has is removed on reading. */
  authorityConfig: PermissionMap
  wxworkInfo: Fields
  wechatInfo: Fields
  merchantIdConfig: Fields
}

const emptySnapshot = (merchantId: Id = 0): MetadataSnapshot => ({
  metadata: {},
  lastMetaTs: {},
  nowMetaTs: {},
  merchantId,
  user: {},
  shopAssigned: [],
  authorityConfig: {},
  wxworkInfo: {},
  wechatInfo: {},
  merchantIdConfig: {},
})

/** Keeps Vue from making thousands of records reactive. */
export const rawModels = (models: object = {}): Models =>
  Object.fromEntries(Object.entries(models).map(([name, data]) => [name, data && markRaw(data)]))

/** Milliseconds from the last change until the state is stored. */
const saveDelay = 3000

/**
 * The state of the metadata store. It is too large to be stored after every change: this happens after a pause, and when
 * the page is hidden.
 */
export function createState(db: StorageWrapper, environment: Environment) {
  // Doesn't follow a change of the environment, or its users would be stored for another one.
  const index = environment.getEnvFunc()
  const key = index ? `QYR_CRM_metadata_${index}` : 'QYR_CRM_metadata'
  const stored = db.getItem<Partial<MetadataSnapshot>>(key) || {}
  const held: MetadataSnapshot & { maskedFor?: ManagerRole } = shallowReactive({
    ...emptySnapshot(),
    ...stored,
    metadata: rawModels(stored.metadata),
    maskedFor: stored.user?.managerRole,
  })
  let hasChanged = false
  let timer: ReturnType<typeof setTimeout> | undefined

  /** The role that the same user has chosen in another tab. This tab keeps its own; the next start uses the newer choice. */
  let roleElsewhere: { here?: ManagerRole; there?: ManagerRole } | undefined

  function saveNow() {
    clearTimeout(timer)
    if (!hasChanged || !held.merchantId) return
    hasChanged = false
    const { maskedFor: _, ...snapshot } = held
    if (roleElsewhere?.here !== held.user.managerRole) roleElsewhere = undefined
    const managerRole = roleElsewhere?.there ?? held.user.managerRole
    db.setItem(key, { ...snapshot, user: { ...held.user, managerRole } })
  }

  /** Changes the state and stores it later. */
  function change(changes: Partial<typeof held>) {
    Object.assign(held, changes)
    hasChanged = true
    clearTimeout(timer)
    timer = setTimeout(() => whenIdle(save), saveDelay)
  }

  let otherTabHasSaved = false
  window.addEventListener('storage', event => (otherTabHasSaved ||= event.key === key))

  /**
   * Whether the user has signed out in another tab, or another user has signed in there. All tabs share the storage, and
   * with it the tokens.
   */
  function isSignedOutElsewhere() {
    if (!otherTabHasSaved || !held.user.id) return false
    const user = db.getItem<Partial<MetadataSnapshot>>(key)?.user
    otherTabHasSaved = user?.id !== held.user.id
    if (!otherTabHasSaved) roleElsewhere = { here: held.user.managerRole, there: user?.managerRole }
    return otherTabHasSaved
  }

  function save() {
    if (!isSignedOutElsewhere()) saveNow()
  }

  onAppHide(save)
  window.addEventListener('pagehide', save)

  return {
    held,
    change,
    saveNow,
    isSignedOutElsewhere,

    /** Notes the data versions in a reply. They are stored with the next change. */
    announce(stamps: Stamps) {
      if (Object.keys(stamps).every(model => stamps[model] === held.nowMetaTs[model])) return
      held.nowMetaTs = { ...held.nowMetaTs, ...stamps }
      hasChanged = true
    },

    /** Removes the user. The models stay in memory if the merchant is the same; the phone only stores the merchant's id. */
    clearUser(merchantId: Id) {
      const { metadata, lastMetaTs, nowMetaTs } = held
      const models = merchantId === held.merchantId && { metadata, lastMetaTs, nowMetaTs }
      const remembered = merchantId || held.merchantId
      roleElsewhere = undefined
      change({ ...emptySnapshot(merchantId), ...models, maskedFor: undefined })
      if (remembered) db.setItem(key, { merchantId: remembered })
    },
  }
}

export type MetadataState = ReturnType<typeof createState>
