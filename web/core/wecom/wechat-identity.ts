/*
 * Reads two WeChat ids from JSON text in storage; a missing entry, or one that isn't text, gives
 * empty strings instead of `undefined`.
 */
import { isRecord, parseJson } from '../json'
import { db } from '../services'
import type { StorageWrapper } from '../storage'

const storageKey = 'qyr_crm_wechat_info'

export function readWechatIdentity(storage: Pick<StorageWrapper, 'getItem'> = db) {
  const stored = storage.getItem(storageKey)
  const identity = typeof stored === 'string' ? parseJson(stored) : undefined
  const { openid, unionid } = isRecord(identity) ? identity : {}
  return { mpOpenid: String(openid ?? ''), unionid: String(unionid ?? '') }
}
