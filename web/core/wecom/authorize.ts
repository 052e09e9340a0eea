import { toSecureOrigin, setting } from '../settings'
import { getQueryVariable, getRootURL } from '../start-address'
import type { StorageWrapper } from '../storage'
import type { WecomJsapiSign } from './client'

/** Query parameters that are still needed after WeCom's authorisation page has returned to the app. */
const carried = ['taskId', 'sopRuleId', 'sendTimeStart', 'sendTimeEnd', 'type', 'userId']

/**
 * Returns the address of WeCom's authorisation page, which identifies the user and returns to the current page. Also
 * stores this address.
 */
export function getAuthUrl(db: StorageWrapper, agentId: string, corpId: string, keys: string[]) {
  const fields = keys.flatMap(key => getQueryVariable(key) == null ? [] : `${key}=${getQueryVariable(key)}`)
  const last = db.getItem<Record<string, string>>('last-query')
  if (last) {
    // Removes parameters of earlier authorisations, because the address would become longer each time.
    const { query: _query, code: _code, state: _state, ...wanted } = last
    fields.push(`query=${encodeURIComponent(JSON.stringify({ ...wanted, wxauthback: 1 }))}`)
  }
  const query = fields.join('&')
  const back = `${getRootURL()}${location.hash.split('?')[0]}?${query}`
  const url =
    `${toSecureOrigin(setting('wecomAuthorizeUrl'))}?appid=${corpId}&redirect_uri=${encodeURIComponent(back)}` +
    `&response_type=code&scope=snsapi_base&state=STATE&agentid=${agentId}#wechat_redirect`
  db.setItem('corpID', corpId)
  db.setItem('authUrl', url)
  db.setItem('authUrlParams', query)
  return url
}

export function redirectToWecomAuth(db: StorageWrapper, { agentid, corpid }: WecomJsapiSign) {
  location.href = getAuthUrl(db, agentid, corpid, carried)
}
