import type {
  auditContactRequest, bindWechatFriend, getNewFriendCount, getNewFriendRequests, getWechatContacts, getWechatGlobalConfig,
  queryWechatBinding,
} from '@/core/calls/wechat'
import type { WechatContact } from '@/core/records/wechat'
import type { Routes, StaffCall } from '../api'
import { found, ok, page, Refusal } from '../replies'
import { seesShop } from '../sign-in/roles'
import { isFriendMeant, requireOnline } from './chat-routes'
import { hearFrom } from './delivery'
import { bind, unbind, type Friend } from './friends'
import { wechatOf } from './wechat'

const toContact = ({ salon }: Pick<StaffCall, 'salon'>, { hears: _, ...friend }: Friend): WechatContact =>
  ({ ...friend, customer: salon.customers.get(friend.customerId!) })

/** Whom the service accounts have as friends, who wants to be one, and which customers they are. */
export const friendRoutes: Routes = ({ forStaff }, { sockets }) => {
  forStaff<typeof getWechatGlobalConfig>('GET /wechat/{merchantId}/global_config', () => ok({ wechatViewType: 'DISBUTION' }))

  forStaff<typeof getWechatContacts>('GET /wechat/{merchantId}/customer_wechat', call => {
    const isMeant = isFriendMeant(call, call.query)
    const word = String(call.query.keyWord ?? '')
    const isFound = ({ nickName = '', remark = '', customerId }: Friend) =>
      [nickName, remark, call.salon.customers.get(customerId!)?.name ?? ''].some(name => name.includes(word))
    const { content, count } = page(wechatOf(call.salon).friends.where(friend => isMeant(friend) && isFound(friend)), call.query)
    return ok(content.map(friend => toContact(call, friend)), { count })
  })

  forStaff<typeof queryWechatBinding>('GET /wechat/{merchantId}/bin_query', call => {
    const { customerId, shopWechatId } = call.query
    const [friend] = wechatOf(call.salon).friends.where(each =>
      each.customerId === Number(customerId) && each.shopWechatId === Number(shopWechatId))
    return ok(friend ? toContact(call, friend) : null)
  })

  forStaff<typeof bindWechatFriend>('PATCH /wechat/{merchantId}/wechat_bind', ({ salon, me, body, customer }) => {
    const { friends } = wechatOf(salon)
    const friend = found(friends.where(each => each.wechatId === body.wechatId && each.shopWechatId === Number(body.shopWechatId))[0])
    if (!seesShop(me, friend.shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有该门店的权限')
    if (body.bindStatus === 'UNBIND') unbind(friends, friend, salon.customers.get(friend.customerId!))
    else bind(friends, friend, customer(body.customerId))
    return ok()
  })

  const asked = ({ salon }: Pick<StaffCall, 'salon'>, shopWechatId: unknown) =>
    wechatOf(salon).requests.where(each => each.shopWechatId === Number(shopWechatId))

  forStaff<typeof getNewFriendRequests>('GET /wechat/{merchantId}/add_contacts_list', call =>
    page(asked(call, call.query.shopWechatId).map(({ wechatId: _, ...request }) => request), call.query))

  forStaff<typeof getNewFriendCount>('GET /wechat/{merchantId}/contact_count', call => {
    const waiting = asked(call, call.query.shopWechatId).filter(({ status }) => status === 'WAIT')
    const [last] = waiting
    return ok({ count: waiting.length, ...(last && { lastAddContact: { id: last.id, nickName: last.nickName } }) })
  })

  forStaff<typeof auditContactRequest>('POST /wechat/{merchantId}/contact_audit', call => {
    const { salon, me, body } = call
    const { requests, friends, chatWith } = wechatOf(salon)
    const request = found(requests.get(Number(body.id)))
    const account = found(salon.serviceAccounts.get(request.shopWechatId))
    if (!seesShop(me, account.shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有该门店的权限')
    requireOnline(call, account.id)
    if (request.status !== 'WAIT') throw new Refusal('INVALID_PARAMS', '该申请已处理')
    request.status = body.status
    if (body.status !== 'AGREE') return ok()
    const { wechatId, nickName, smallHeadImgUrl } = request
    const friend = friends.add({ wechatId, nickName, smallHeadImgUrl, remark: '', shopWechatId: account.id, shopId: account.shopId, customerId: null })
    hearFrom(salon, sockets, chatWith(friend), ['我通过了你的朋友验证请求，现在我们可以开始聊天了'])
    return ok()
  })
}
