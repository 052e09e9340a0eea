import { isRecord, parseJson } from '../json'
import { db } from '../services'
import type { StorageWrapper } from '../storage'

const storageKey = 'qyr_crm_wechat_info'

/** The user's identity in WeChat, by which the server knows them inside WeCom; empty texts if it isn't known. */
export function readWechatIdentity(storage: Pick<StorageWrapper, 'getItem'> = db) {
  const stored = storage.getItem(storageKey)
  const identity = typeof stored === 'string' ? parseJson(stored) : undefined
  const { openid, unionid } = isRecord(identity) ? identity : {}
  return { mpOpenid: String(openid ?? ''), unionid: String(unionid ?? '') }
}
