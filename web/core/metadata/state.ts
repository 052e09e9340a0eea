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

/** What stays on the phone of a merchant and the person who works there. */
export interface MetadataSnapshot {
  metadata: Models
  /** Versions of the models held, and the newest ones the server has spoken of. */
  lastMetaTs: Stamps
  nowMetaTs: Stamps
  merchantId: Id
  user: SignedInUser
  shopAssigned: Id[]
  /** As the merchant has granted it; what the person's role takes away is worked out anew. */
  authorityConfig: PermissionMap
  wxworkInfo: Fields
  wechatInfo: Fields
  merchantIdConfig: Fields
}

const nobody = (merchantId: Id = 0): MetadataSnapshot => ({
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

/** Keeps Vue from looking into thousands of records. */
export const rawModels = (models: object = {}): Models =>
  Object.fromEntries(Object.entries(models).map(([name, data]) => [name, data && markRaw(data)]))

const quietTime = 3000

/**
 * The state behind the metadata store. It is too large to be written after every change: it is saved when the app has
 * been quiet for a while and when the page hides, and not at all when nothing has changed.
 */
export function createState(db: StorageWrapper, environment: Environment) {
  // Fixed at the start, so that after a change of environment one's people aren't saved as another's.
  const index = environment.getEnvFunc()
  const key = index ? `QYR_CRM_metadata_${index}` : 'QYR_CRM_metadata'
  const stored = db.getItem<Partial<MetadataSnapshot>>(key) || {}
  const held: MetadataSnapshot & { maskedFor?: ManagerRole } = shallowReactive({
    ...nobody(),
    ...stored,
    metadata: rawModels(stored.metadata),
    maskedFor: stored.user?.managerRole,
  })
  let hasChanged = false
  let timer: ReturnType<typeof setTimeout> | undefined

  /** The position that she has chosen in another tab while this one goes on in her last: the next start begins with it. */
  let chosenElsewhere: { here?: ManagerRole; there?: ManagerRole } | undefined

  function saveNow() {
    clearTimeout(timer)
    if (!hasChanged || !held.merchantId) return
    hasChanged = false
    const { maskedFor: _, ...snapshot } = held
    if (chosenElsewhere?.here !== held.user.managerRole) chosenElsewhere = undefined
    const managerRole = chosenElsewhere?.there ?? held.user.managerRole
    db.setItem(key, { ...snapshot, user: { ...held.user, managerRole } })
  }

  /** Changes what the next start must know, though not at once. */
  function change(changes: Partial<typeof held>) {
    Object.assign(held, changes)
    hasChanged = true
    clearTimeout(timer)
    timer = setTimeout(() => whenIdle(save), quietTime)
  }

  let otherTabHasSaved = false
  window.addEventListener('storage', event => (otherTabHasSaved ||= event.key === key))

  /**
   * Whether she has been signed out in another tab, or somebody else has signed in there: all tabs share one storage and
   * its tokens.
   */
  function isOvertaken() {
    if (!otherTabHasSaved || !held.user.id) return false
    const user = db.getItem<Partial<MetadataSnapshot>>(key)?.user
    otherTabHasSaved = user?.id !== held.user.id
    if (!otherTabHasSaved) chosenElsewhere = { here: held.user.managerRole, there: user?.managerRole }
    return otherTabHasSaved
  }

  function save() {
    if (!isOvertaken()) saveNow()
  }

  onAppHide(save)
  window.addEventListener('pagehide', save)

  return {
    held,
    change,
    saveNow,
    isOvertaken,

    /** Takes the versions a reply speaks of. They are saved with the next change: the next start hears of them again. */
    announce(stamps: Stamps) {
      if (Object.keys(stamps).every(model => stamps[model] === held.nowMetaTs[model])) return
      held.nowMetaTs = { ...held.nowMetaTs, ...stamps }
      hasChanged = true
    },

    /**
     * Forgets the person. The models stay as long as the merchant does; on the phone nothing does but which merchant it is,
     * or was.
     */
    forgetPerson(merchantId: Id) {
      const { metadata, lastMetaTs, nowMetaTs } = held
      const models = merchantId === held.merchantId && { metadata, lastMetaTs, nowMetaTs }
      const remembered = merchantId || held.merchantId
      chosenElsewhere = undefined
      change({ ...nobody(merchantId), ...models, maskedFor: undefined })
      if (remembered) db.setItem(key, { merchantId: remembered })
    },
  }
}

export type MetadataState = ReturnType<typeof createState>
