import { markRaw, shallowReactive } from 'vue'
import { onAppHide } from '@/runtime/app-events'
import { whenIdle } from '@/runtime/idle'
import type { Environment } from '../environment'
import { isRecord } from '../json'
import type { PermissionMap } from '../records/sign-in'
import type { ManagerRole, SignedInUser } from '../records/staff'
import { asSent, id, list, number, optional, shape, type RecordOf } from '../request/shape'
import type { StorageWrapper } from '../storage'
import type { Id } from '../wire'
import { readModels, type MetadataModel, type Models } from './models'

export type Fields = Record<string, unknown>
export type Stamps = Record<string, number | undefined>

/** The merchant's configuration and the signed-in user, as they are stored on the device. */
export interface MetadataSnapshot {
  metadata: Models
  /** Versions of the loaded models. `nowMetaTs` contains the newest versions, which the server has announced. */
  lastMetaTs: Stamps
  nowMetaTs: Stamps
  merchantId: Id
  user: SignedInUser
  shopAssigned: Id[]
  /** The permissions that the merchant has granted, including those that the user's role can't have. */
  authorityConfig: PermissionMap
  wxworkInfo: Fields
}

const storedModel = shape({ merchantId: id, version: optional(number), records: asSent })

const dictionaryOf = <Value extends object>(value: unknown) => (isRecord(value) ? value : {}) as Value
const storedSnapshot = shape({
  metadata: optional(dictionaryOf<Models>),
  lastMetaTs: optional(dictionaryOf<Stamps>),
  nowMetaTs: optional(dictionaryOf<Stamps>),
  merchantId: optional(id),
  user: optional(dictionaryOf<SignedInUser>),
  shopAssigned: optional(list(id)),
  authorityConfig: optional(dictionaryOf<PermissionMap>),
  wxworkInfo: optional(dictionaryOf<Fields>),
})

const emptySnapshot = (merchantId: Id = 0): MetadataSnapshot => ({
  metadata: {},
  lastMetaTs: {},
  nowMetaTs: {},
  merchantId,
  user: {},
  shopAssigned: [],
  authorityConfig: {},
  wxworkInfo: {},
})

/**
 * Reads models that the server has sent or that are stored on the device, possibly by an older version of the app. Their records are
 * excluded from Vue's reactivity, which would be slow with thousands of them.
 */
export const readRawModels = (models: object = {}): Models =>
  Object.fromEntries(Object.entries(readModels(models)).map(([name, data]) => [name, data && markRaw(data)]))

/** Milliseconds from the last change until the state is stored. */
const saveDelay = 3000

/** The state of the metadata store. It is stored after a pause, because storing it takes too long to do after every change. */
export function createState(db: StorageWrapper, environment: Environment) {
  // Read only once: after a change of environment, this state still belongs to the old one.
  const index = environment.getEnvFunc()
  const key = index ? `QYR_CRM_metadata_${index}` : 'QYR_CRM_metadata'
  const stored = db.getItem(key, storedSnapshot) ?? {}
  const modelKey = (name: string) => `${key}.${name}`
  /**
   * The models that are stored on the device, each in an entry of its own, so that a change doesn't write all of them. An entry counts only
   * if it belongs to the merchant and has the version in the snapshot. Snapshots from the sign-in and from older versions of the app
   * contain the models themselves.
   */
  let storedModels = readRawModels(
    Object.fromEntries(
      Object.entries(stored.lastMetaTs ?? {}).flatMap(([name, version]) => {
        const entry = db.getItem(modelKey(name), storedModel)
        return entry && entry.merchantId === stored.merchantId && entry.version === version ? [[name, entry.records]] : []
      }),
    ),
  )
  const held: MetadataSnapshot & { maskedFor?: ManagerRole } = shallowReactive({
    ...emptySnapshot(),
    ...stored,
    metadata: { ...readRawModels(stored.metadata), ...storedModels },
    maskedFor: stored.user?.managerRole,
  })
  let hasChanged = false
  let timer: ReturnType<typeof setTimeout> | undefined

  /**
   * The role that the user has chosen in another tab (`there`). This tab keeps its own role (`here`) until the app restarts.
   */
  let roleElsewhere: { here?: ManagerRole; there?: ManagerRole } | undefined

  /**
   * Stores the state immediately, even if the user has signed out in another tab. Only needed after a sign-in or a change of role, because
   * `change` stores other changes automatically.
   */
  function saveNow() {
    clearTimeout(timer)
    if (!hasChanged || !held.merchantId) return
    hasChanged = false
    const { maskedFor: _, ...snapshot } = held
    if (roleElsewhere?.here !== held.user.managerRole) roleElsewhere = undefined
    const managerRole = roleElsewhere?.there ?? held.user.managerRole
    const stored = { ...snapshot, metadata: {}, user: { ...held.user, managerRole } }
    if (db.setItem(key, stored)) return saveModels()
    // The storage is full. The models can be loaded again, unlike the user.
    for (const name of Object.keys(held.metadata)) db.removeItem(modelKey(name))
    storedModels = {}
    db.setItem(key, stored)
  }

  /** Stores the models that have changed. If a model doesn't fit into the storage, it is loaded again at the next start. */
  function saveModels() {
    const { merchantId, metadata, lastMetaTs } = held
    for (const name of Object.keys(metadata) as MetadataModel[]) {
      if (metadata[name] === storedModels[name]) continue
      const entry: RecordOf<typeof storedModel> = { merchantId, version: lastMetaTs[name], records: metadata[name] }
      if (!db.setItem(modelKey(name), entry)) db.removeItem(modelKey(name))
    }
    storedModels = metadata
  }

  function change(changes: Partial<typeof held>) {
    Object.assign(held, changes)
    hasChanged = true
    clearTimeout(timer)
    timer = setTimeout(() => whenIdle(save), saveDelay)
  }

  let otherTabHasSaved = false
  window.addEventListener('storage', event => (otherTabHasSaved ||= event.key === key))

  /** Whether the user has signed out in another tab, or another user has signed in there. */
  function isSignedOutElsewhere() {
    if (!otherTabHasSaved || !held.user.id) return false
    const user = db.getItem(key, storedSnapshot)?.user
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

    /**
     * Stores the model versions that a response contains. They are written to the device with the next change of the state, or when the app
     * goes to the background.
     */
    announce(stamps: Stamps) {
      if (Object.keys(stamps).every(model => stamps[model] === held.nowMetaTs[model])) return
      held.nowMetaTs = { ...held.nowMetaTs, ...stamps }
      hasChanged = true
    },

    clearUser(merchantId: Id) {
      const { metadata, lastMetaTs, nowMetaTs } = held
      const models = merchantId === held.merchantId && { metadata, lastMetaTs, nowMetaTs }
      const remembered = merchantId || held.merchantId
      roleElsewhere = undefined
      // Signing out deletes the stored models.
      storedModels = {}
      change({ ...emptySnapshot(merchantId), ...models, maskedFor: undefined })
      if (remembered) db.setItem(key, { merchantId: remembered })
    },
  }
}

export type MetadataState = ReturnType<typeof createState>
