import { dictionary, text } from '../request/shape'
import { toSecureOrigin, setting } from '../settings'
import { getRootURL, readQuery } from '../start-address'
import type { StorageWrapper } from '../storage'
import type { WecomJsapiSign } from './client'

/** Returns the query of the current page without `code` and `state`, which WeCom's authorisation page has added. */
function readPageQuery() {
  const { code: _code, state: _state, ...wanted } = readQuery(location.hash.split('?')[1] ?? '')
  return wanted
}

/**
 * Returns the address of WeCom's authorisation page, which identifies the user and then opens the current page again. Also stores this
 * address, the company's id and the page's new query in `db`.
 */
export function getAuthUrl(db: StorageWrapper, { agentid, corpid }: WecomJsapiSign) {
  const own = readPageQuery()
  const fields = Object.entries(own).flatMap(([name, value]) => (name ? `${name}=${value ?? ''}` : []))
  const last = db.getItem('last-query', dictionary(text))
  if (last && !own.query) {
    // Removes parameters of earlier authorisations, because the address would become longer each time.
    const { query: _query, code: _code, state: _state, ...wanted } = last
    fields.push(`query=${encodeURIComponent(JSON.stringify({ ...wanted, wxauthback: 1 }))}`)
  }
  const query = fields.join('&')
  const back = `${getRootURL()}${location.hash.split('?')[0]}?${query}`
  const url =
    `${toSecureOrigin(setting('wecomAuthorizeUrl'))}?appid=${corpid}&redirect_uri=${encodeURIComponent(back)}`
    + `&response_type=code&scope=snsapi_base&state=STATE&agentid=${agentid}#wechat_redirect`
  db.setItem('corpID', corpid)
  db.setItem('authUrl', url)
  db.setItem('authUrlParams', query)
  return url
}
