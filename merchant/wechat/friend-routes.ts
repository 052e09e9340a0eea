import type {
  auditContactRequest,
  bindWechatFriend,
  getNewFriendCount,
  getNewFriendRequests,
  getWechatContacts,
  getWechatGlobalConfig,
  queryWechatBinding,
} from '@/wechat/calls/wechat'
import { contactLink, friendDecision, type WechatContact } from '@/core/records/wechat'
import { type Routes, type StaffCall, withPermission } from '../api'
import { found, ok, page, Refusal } from '../replies'
import { seesShop } from '../sign-in/roles'
import { createFriendFilter, refuseOfflineAccount, refuseUnreadableChat } from './chat-routes'
import { announceMessage, receiveMessages } from './delivery'
import { linkCustomer, unlinkCustomer, type Friend } from './friends'
import { wechatOf } from './wechat'

export const toContact = ({ salon }: Pick<StaffCall, 'salon'>, { receives: _, ...friend }: Friend): WechatContact => ({
  ...friend,
  customer: salon.customers.get(friend.customerId!),
})

export const friendRoutes: Routes = withPermission('chatOnWechat', ({ forStaff }, { sockets }) => {
  forStaff<typeof getWechatGlobalConfig>('GET /wechat/{merchantId}/global_config', () => ok({ wechatViewType: 'DISBUTION' }))

  forStaff<typeof getWechatContacts>('GET /wechat/{merchantId}/customer_wechat', call => {
    const isListed = createFriendFilter(call, call.query)
    const keyword = String(call.query.keyWord ?? '')
    const isFound = ({ nickName = '', remark = '', customerId }: Friend) =>
      [nickName, remark, call.salon.customers.get(customerId!)?.name ?? ''].some(name => name.includes(keyword))
    const { content, count } = page(
      wechatOf(call.salon).friends.where(friend => isListed(friend) && isFound(friend)),
      call.query,
    )
    return ok(
      content.map(friend => toContact(call, friend)),
      { count },
    )
  })

  forStaff<typeof queryWechatBinding>('GET /wechat/{merchantId}/bin_query', call => {
    const { customerId, shopWechatId } = call.query
    const [friend] = wechatOf(call.salon).friends.where(
      each => each.customerId === Number(customerId) && each.shopWechatId === Number(shopWechatId),
    )
    if (!friend) return ok(null)
    refuseUnreadableChat(call, friend)
    return ok(toContact(call, friend))
  })

  forStaff<typeof bindWechatFriend>('PATCH /wechat/{merchantId}/wechat_bind', contactLink, call => {
    const { salon, body, announceChange } = call
    const { friends } = wechatOf(salon)
    const friend = found(friends.where(each => each.wechatId === body.wechatId && each.shopWechatId === Number(body.shopWechatId))[0])
    refuseUnreadableChat(call, friend)
    const linkedId = body.bindStatus === 'UNBIND' ? body.customerId : body.replacedCustomerId
    if (linkedId !== undefined && friend.customerId && friend.customerId !== linkedId)
      throw new Refusal('CONTACT_CHANGED', '该微信好友已绑定其他顾客，请重新确认')
    if (body.bindStatus === 'UNBIND') unlinkCustomer(friends, friend)
    else linkCustomer(friends, friend, call.customer(body.customerId))
    announceChange('CONTACT', friend.shopId)
    return ok()
  })

  /** Returns the requests of people who want to become contacts of a WeChat account, including answered requests. */
  const findRequestsTo = ({ salon, me }: Pick<StaffCall, 'salon' | 'me'>, shopWechatId: unknown) => {
    const account = salon.serviceAccounts.get(Number(shopWechatId))
    return wechatOf(salon).requests.where(each => !!account && seesShop(me, account.shopId) && each.shopWechatId === account.id)
  }

  forStaff<typeof getNewFriendRequests>('GET /wechat/{merchantId}/add_contacts_list', call =>
    page(
      findRequestsTo(call, call.query.shopWechatId).map(({ wechatId: _, ...request }) => request),
      call.query,
    ),
  )

  forStaff<typeof getNewFriendCount>('GET /wechat/{merchantId}/contact_count', call => {
    const waiting = findRequestsTo(call, call.query.shopWechatId).filter(({ status }) => status === 'WAIT')
    const [last] = waiting
    return ok({ count: waiting.length, ...(last && { lastAddContact: { id: last.id, nickName: last.nickName } }) })
  })

  forStaff<typeof auditContactRequest>('POST /wechat/{merchantId}/contact_audit', friendDecision, call => {
    const { salon, me, body, announceChange } = call
    const { requests, friends, openChat, addMessage } = wechatOf(salon)
    const request = found(requests.get(Number(body.id)))
    const account = found(salon.serviceAccounts.get(request.shopWechatId))
    if (!seesShop(me, account.shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有该门店的权限')
    refuseOfflineAccount(call, account.id)
    if (request.status !== 'WAIT') throw new Refusal('INVALID_PARAMS', '该申请已处理')
    request.status = body.status
    announceChange('CONTACT', account.shopId)
    if (body.status !== 'AGREE') return ok()
    const { wechatId, nickName, smallHeadImgUrl } = request
    const friend = friends.add({
      wechatId,
      nickName,
      smallHeadImgUrl,
      remark: '',
      shopWechatId: account.id,
      shopId: account.shopId,
      customerId: null,
    })
    const chat = openChat(friend)
    if (request.content) receiveMessages(salon, sockets, chat, [request.content])
    const message = addMessage(chat, {
      msgType: 'TEXT',
      content: '我通过了你的朋友验证请求，现在我们可以开始聊天了',
      sendTime: Date.now(),
      isSend: 'Y',
      userId: me.id,
      user: { id: me.id, name: me.name },
    })
    announceMessage(salon, sockets, chat, message, { optType: 'SEND' })
    return ok()
  })
})
