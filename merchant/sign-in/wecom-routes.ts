/*
 * Signs an employee in through WeCom in three requests: an authorisation code is exchanged for a
 * WeCom user id, that id is turned into the user's roles at one merchant, and a session is opened
 * for the chosen role. The code must be redeemed first, because that step records the client, and
 * `findAuthorisedUser` refuses a known user on a client without this record.
 */
import { wecomLogin, type WecomLogin } from '@/core/records/sign-in'
import type { Routes } from '../api'
import { clientOf } from '../http'
import { ok, Refusal } from '../replies'
import { currentPosts, shopName } from './accounts'
import { anyBrowser } from './sessions'

export const wecomRoutes: Routes = ({ forAnyone }, { sessions, wecom }) => {
  forAnyone('GET /wecom/{merchantId}/jsapi_sign', ({ params, query }) => ok(wecom.sign(Number(params.merchantId), query.url ?? '')))

  forAnyone('GET /wecom/{merchantId}/auth_user_info', ({ query, request }) => {
    const account = wecom.redeemCode(query.code ?? '', clientOf(request))
    if (!account) throw new Refusal('FAIL', '授权码无效或已使用')
    return ok({ userid: wecom.userId(account) })
  })

  forAnyone('GET /wecom/{merchantId}/we_com_user_mapping', ({ params, query, request }) => {
    const account = wecom.findAuthorisedUser(query.wecomUserId, clientOf(request))
    // A staff member without levels still yields one role, with `positionNo` undefined; mapping an
    // empty list would drop the shop. An unknown user gets an empty list.
    const roles = (account ? currentPosts(account) : [])
      .filter(post => post.salon.id === Number(params.merchantId))
      .flatMap(({ salon, staff }) =>
        (staff.levels.length ? staff.levels : [undefined]).map(level => ({
          user: staff,
          positionNo: level?.positionNo,
          shopId: staff.shopId,
          shopName: shopName(salon, staff.shopId),
          merchantId: salon.id,
        })),
      )
    return ok(roles.map((role, index) => ({ ...role, isBindWeUser: index ? 'N' : 'Y' })))
  })

  forAnyone<WecomLogin>('POST /auth/{merchantId}/wecom_login', wecomLogin, ({ params, body, request }) => {
    const client = clientOf(request)
    const account = wecom.findAuthorisedUser(body.wecomUserId, client)
    const posts = account ? currentPosts(account) : []
    // The staff id must belong to one of this account's own current posts at the merchant in the
    // path, so a colleague's id ends in the refusal below.
    const post = posts.find(({ salon, staff }) => salon.id === Number(params.merchantId) && staff.id === Number(body.userId))
    if (!account || !post) throw new Refusal('ACCOUNT_NOT_FOUND', '账号不存在')
    return ok(sessions.open({ account, ...post, device: anyBrowser, isFromWecom: true, clients: new Set([client]) }))
  })
}
