import { fetchMerchantInfo } from '../calls/signed-in'
import type { Environment } from '../environment'
import { twoDigits } from '../format/values'
import type { Monitor } from '../monitor/monitor'
import type { InterConfig } from '../records/config'
import type { RequestClient } from '../request/client'
import type { StorageWrapper } from '../storage'
import type { Id } from '../wire'
import { createConfiguration } from './configuration'
import { createCurrentUser } from './current-user'
import { createState, readRawModels, type Fields, type MetadataSnapshot } from './state'

interface Needs {
  db: StorageWrapper
  environment: Environment
  request: RequestClient
  monitor: Monitor
}

const basicModels = ['shop', 'department', 'position', 'merchantConfig', 'scheme'] as const
const isEmpty = (record: object) => !Object.keys(record).length

/** The merchant's configuration and the signed-in user. Both are stored on the device. */
export function createMetadata({ db, environment, request, monitor }: Needs) {
  const state = createState(db, environment)
  const { held, change, announce, saveNow } = state
  const configuration = createConfiguration(state, request)
  const currentUser = createCurrentUser({ request, monitor, state, configuration })
  let merchantInfo: Fields | undefined

  /**
   * Imports the state that the previous version of the app has stored. The imported values replace the current ones, but the user and the
   * permissions are only imported if there are none yet.
   */
  function importSnapshot(stored: Partial<MetadataSnapshot>) {
    const { metadata, lastMetaTs, nowMetaTs, merchantId, user, shopAssigned, authorityConfig } = stored
    change({
      metadata: { ...held.metadata, ...readRawModels(metadata) },
      lastMetaTs: { ...held.lastMetaTs, ...lastMetaTs },
      nowMetaTs: { ...held.nowMetaTs, ...nowMetaTs },
      merchantId: merchantId === undefined ? held.merchantId : Number(merchantId) || 0,
      shopAssigned: shopAssigned?.length ? shopAssigned : held.shopAssigned,
      wxworkInfo: stored.wxworkInfo ?? held.wxworkInfo,
      authorityConfig: isEmpty(held.authorityConfig) ? (authorityConfig ?? {}) : held.authorityConfig,
    })
    if (user && isEmpty(held.user)) currentUser.setUser(user)
  }

  /**
   * Removes the signed-in user, also from the storage, and sets the merchant (0 for none). If the merchant is another one than before, also
   * removes the configuration of the previous merchant.
   */
  function clear(id: Id = 0) {
    const merchantId = Number(id) || 0
    if (merchantId !== held.merchantId) {
      merchantInfo = undefined
      configuration.reset()
    }
    state.clearUser(merchantId)
  }

  /** Loads the merchant's record once, or again with `force`. If that fails, returns the record that was loaded before. */
  async function getMerchant(force = false): Promise<Fields> {
    if (merchantInfo && !force) return merchantInfo
    const { merchantId } = held
    try {
      const { code, content, message } = await fetchMerchantInfo(request)
      if (code !== 'SUCCESS') throw message
      if (merchantId === held.merchantId) merchantInfo = content ?? {}
      return content ?? {}
    } catch (failure) {
      if (merchantInfo) return merchantInfo
      throw failure
    }
  }

  return {
    ...currentUser,
    get: configuration.get,
    getOrReject: configuration.getOrReject,
    read: configuration.read,
    loadBasics() {
      const models = configuration.loadMissing(basicModels)
      return models || !held.user.status ? Promise.all([models, currentUser.getUser()]) : undefined
    },
    importSnapshot,
    saveNow,
    isSignedOutElsewhere: state.isSignedOutElsewhere,

    /** Returns the id of the user's merchant, or 0 if no merchant is known. */
    getMerchantId: () => held.merchantId,
    getMerchant,
    clear,

    setNowMetaTs: announce,

    getInterConfig,
    getCurrency: () => '¥',
    getZoneId() {
      const offset = -new Date().getTimezoneOffset()
      const minutes = Math.abs(offset)
      return `UTC${offset < 0 ? '-' : '+'}${twoDigits(Math.floor(minutes / 60))}:${twoDigits(minutes % 60)}`
    },

    /** Returns what is stored about the user's WeCom account, such as `weComUserId`, or only one field of it. */
    getWxworkInfo: (field?: string): unknown => (field ? (held.wxworkInfo[field] ?? '') : held.wxworkInfo),
    setWxworkInfo: (value: unknown, field?: string) =>
      change({ wxworkInfo: field ? { ...held.wxworkInfo, [field]: value } : (value as Fields) }),
  }

  /** Returns the formats of the merchant's country, or one of them. Until they have loaded, the result is empty. */
  function getInterConfig(): InterConfig
  function getInterConfig<Name extends keyof InterConfig>(name: Name): InterConfig[Name]
  function getInterConfig(name?: keyof InterConfig) {
    const config: InterConfig = configuration.read('merchantInterConfig') ?? {}
    return name ? config[name] : config
  }
}

export type MetadataStore = ReturnType<typeof createMetadata>
