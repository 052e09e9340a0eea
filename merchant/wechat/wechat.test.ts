// @vitest-environment node
import { expect, test } from 'vitest'
import type { ChatMessage, FriendRequest, MomentTimeline, WechatContact, WechatMoment, WechatSession } from '@/core/records/wechat'
import type { ShopWechats } from '@/core/records/wechat-account'
import type { CustomerDetail } from '@/core/records/customer'
import { lanxin } from '../demo/people'
import { firstOf } from '../salon/table'
import { beautician, headOffice, openTestServer, owner } from '../test-server'

const { ask, backend } = await openTestServer()
const path = `/wechat/${lanxin}`
const shopId = 11
const heard: { ext?: { optType?: string; id?: number; sendType?: string } }[] = []
const reader = firstOf(backend.salons.get(lanxin)!.staff.where(each => each.shopId === shopId))
backend.sockets.connect(
  { send: text => heard.push(JSON.parse(text)), terminate() {}, on() {} },
  {
    merchantId: lanxin,
    shopId,
    userId: reader.id,
    clientId: '',
    staff: reader,
    isSignedIn: () => true,
  },
)

const { shopWechats: accounts = [] } = (await ask<ShopWechats>(owner, `GET ${path}/shop_wechat?shopId=${shopId}`)).content
const account = accounts.find(({ loginStatus }) => loginStatus === 'ONLINE')!
const contacts = async (query = '') =>
  (await ask<WechatContact[]>(owner, `GET ${path}/customer_wechat?shopId=${shopId}&shopWechatId=${account.id}&pageSize=500${query}`))
    .content
const read = async ({ id }: { id: number }, query = '') =>
  ask<ChatMessage[]>(owner, `GET ${path}/chat_list?shopId=${shopId}&customerWechatId=${id}&pageNum=1&pageSize=10&orderSort=desc${query}`)
const send = ({ wechatId, shopWechatId }: WechatContact, content: string, sendTime = Date.now()) =>
  ask<ChatMessage>(owner, `POST ${path}/chat`, { toWxId: wechatId, shopWechatId, msgType: 'TEXT', content, sendTime })
const qingyang = firstOf(await contacts('&keyWord=清扬婉兮'))

test('a chat has three pages and every kind of message, newest first', async () => {
  const first = await read(qingyang)
  expect(first.content).toHaveLength(10)
  expect(first.count).toBeGreaterThan(20)
  const all = (await read(qingyang, '&pageSize=100')).content
  const kinds = ['GIF', 'IMAGE', 'QUOTE_MSG', 'RED_ENVELOPE', 'TEXT', 'TRANSFER', 'UNKNOWN_MSG', 'VOICE', 'VOIP_MSG']
  expect([...new Set(all.map(({ msgType }) => msgType))].sort()).toEqual(kinds)
  expect(all.map(({ sendTime }) => sendTime)).toEqual(all.map(({ sendTime }) => sendTime).sort((one, other) => other - one))
})

test('a search finds what can be read in messages, not the addresses of pictures or the names of fields', async () => {
  const search = async (word: string) => (await read(qingyang, `&pageSize=100&keyWord=${word}`)).content.map(({ msgType }) => msgType)
  expect(await search('site')).toEqual([])
  expect(await search('displayName')).toEqual([])
  expect(await search('200.00')).toEqual(['TRANSFER'])
})

test('a failed message can be sent again and revoked', async () => {
  const late = firstOf(await contacts('&keyWord=阿青'))
  const {
    content: { id, isSend },
  } = await send(late, '收到请回复')
  expect(isSend).toBe('N')
  expect((await ask(owner, `POST ${path}/revokMsg`, { id })).code).toBe('REVOK_FAIL')
  expect(await ask(owner, `POST ${path}/chat/${id}`, {})).toMatchObject({ code: 'SUCCESS', message: '操作成功' })
  expect((await ask(owner, `POST ${path}/revokMsg`, { id })).code).toBe('SUCCESS')
  expect((await read(late)).content[0]).toMatchObject({ id, isRevok: 'Y' })
  expect(heard.map(({ ext }) => ext?.id === id && ext.optType).filter(Boolean)).toEqual(['SEND', 'SEND', 'REVOK'])
})

test('an offline account can’t send messages', async () => {
  const offline = accounts.find(each => each !== account)!
  const friend = firstOf(
    (await ask<WechatContact[]>(owner, `GET ${path}/customer_wechat?shopId=${shopId}&shopWechatId=${offline.id}`)).content,
  )
  expect((await send(friend, '在吗')).code).toBe('SHOP_WECHAT_IS_OFFLINE')
})

test('beauticians only see chats with their customers and with contacts who aren’t linked to a customer', async () => {
  const sessions = (await ask<WechatSession[]>(beautician, `GET ${path}/wechat_session?shopId=${shopId}&shopWechatId=${account.id}`))
    .content
  expect(sessions.length).toBeGreaterThan(5)
  for (const { customer } of sessions)
    if (customer) expect(customer.users!.length === 0 || customer.users!.some(({ no }) => no === '201')).toBe(true)
  expect(sessions.some(({ customerId }) => !customerId)).toBe(true)

  const other = (await contacts()).find(({ customer }) => customer?.users?.length && !customer.users.some(({ no }) => no === '201'))!
  const query = `shopId=${shopId}&customerWechatId=${other.id}`
  expect((await ask(beautician, `GET ${path}/chat_list?${query}`)).code).toBe('AUTHORITY_FAIL')
  const message = { toWxId: other.wechatId, shopWechatId: account.id, msgType: 'TEXT', content: '在吗' }
  expect((await ask(beautician, `POST ${path}/chat`, message)).code).toBe('AUTHORITY_FAIL')
})

test('accounts of other shops can’t be used or taken over', async () => {
  const other = backend.salons.get(lanxin)!.serviceAccounts.where(each => each.shopId !== shopId)[0]!
  const endpoints: [endpoint: string, body?: object][] = [
    [`GET ${path}/shop_wechat/getQrcode?appId=${other.appId}`],
    [`POST ${path}/login_status`, { appId: other.appId }],
    [`POST ${path}/wechat_qr`, { shopId, shopWxId: other.wechatId }],
    [`GET ${path}/wechat_sns?appId=${other.appId}&userWxId=${qingyang.wechatId}`],
  ]
  for (const [endpoint, body] of endpoints) expect([endpoint, (await ask(owner, endpoint, body)).content]).toEqual([endpoint, null])
})

test('a new contact is accepted, linked to a customer and unlinked', async () => {
  const account_ = `shopId=${shopId}&shopWechatId=${account.id}`
  const request = firstOf((await ask<FriendRequest[]>(owner, `GET ${path}/add_contacts_list?${account_}`)).content)
  await ask(owner, `POST ${path}/contact_audit`, { id: request.id, status: 'AGREE', shopWechatId: account.id })
  const friend = firstOf(await contacts(`&keyWord=${encodeURIComponent(request.nickName!)}`))
  const [answer, greeting] = (await read(friend)).content
  expect([greeting, answer]).toMatchObject([{ content: request.content }, { userId: expect.any(Number), isSend: 'Y' }])
  expect(greeting!.userId).toBeUndefined()
  const { customerId } = qingyang
  const binding = { wechatId: friend.wechatId, customerId, shopId, shopWechatId: account.id }
  const bound = async () =>
    (await ask<WechatContact | null>(owner, `GET ${path}/bin_query?${account_}&customerId=${customerId}`)).content?.id

  expect(await bound()).toBe(qingyang.id)
  await ask(owner, `PATCH ${path}/wechat_bind`, binding)
  expect(await bound()).toBe(friend.id)
  await ask(owner, `PATCH ${path}/wechat_bind`, { ...binding, bindStatus: 'UNBIND' })
  expect(await bound()).toBeUndefined()
  await ask(owner, `PATCH ${path}/wechat_bind`, { ...binding, wechatId: qingyang.wechatId })
})

test('a link that a colleague has changed meanwhile is neither removed nor replaced', async () => {
  const { wechatId, shopWechatId, customerId: first } = qingyang
  const [second, third] = (await contacts()).map(({ customerId }) => customerId!).filter(id => id && id !== first)
  const change = async (customerId: number, more = {}) =>
    (await ask(owner, `PATCH ${path}/wechat_bind`, { wechatId, shopWechatId, shopId, customerId, ...more })).code
  expect(await change(second!, { replacedCustomerId: first })).toBe('SUCCESS')
  expect(await change(first!, { bindStatus: 'UNBIND' })).toBe('CONTACT_CHANGED')
  expect(await change(third!, { replacedCustomerId: first })).toBe('CONTACT_CHANGED')
  expect(await change(third!, { replacedCustomerId: 0 })).toBe('CONTACT_CHANGED')
  expect(await change(first!, { replacedCustomerId: second })).toBe('SUCCESS')
})

test('moments of two years are loaded in pages, and can be liked once', async () => {
  const query = `appId=${account.appId}&userWxId=${qingyang.wechatId}`
  const ids: number[] = []
  for (let maxId: string | undefined = ''; maxId !== undefined;) {
    const { wechatSnsList, maxId: next }: MomentTimeline = (
      await ask<MomentTimeline>(headOffice, `GET ${path}/wechat_sns?${query}&maxId=${maxId}`)
    ).content
    ids.push(...wechatSnsList!.map(({ id }) => id))
    maxId = next || undefined
  }
  expect(ids.length).toBeGreaterThan(30)
  expect(new Set(ids).size).toBe(ids.length)
  const like = () => ask(owner, `POST ${path}/wechat_sns/likeSns`, { appId: account.appId, wechatSnsId: ids[1], optType: 'LIKE' })
  expect(await like()).not.toHaveProperty('content')
  expect((await like()).code).toBe('WECHAT_SNS_LIKE_ED')
})

test('a comment on a moment can answer another one', async () => {
  const query = `appId=${account.appId}&userWxId=${qingyang.wechatId}`
  const { content } = await ask<MomentTimeline>(headOffice, `GET ${path}/wechat_sns?${query}`)
  const { id, commentUserList: before = [] } = content.wechatSnsList![0]!
  const comment = (commentId?: number) =>
    ask(owner, `POST ${path}/wechat_sns/commentSns`, {
      appId: account.appId,
      wechatSnsId: id,
      optType: 'COMMENT',
      content: '真好看',
      replyComment: { commentId: commentId ?? null },
    })
  for (const replied of [undefined, 1, 2]) expect((await comment(replied)).code).toBe('SUCCESS')
  const moment = (await ask<WechatMoment>(headOffice, `GET ${path}/wechat_sns/${id}?appId=${account.appId}`)).content
  expect(moment.commentUserList?.slice(before?.length).map(({ replyCommentId }) => replyCommentId)).toEqual([0, 1, 2])
})

test('after a WeChat user was linked to another customer, nothing for the first one is sent there', async () => {
  const customerPath = `/customer/${lanxin}`
  const wechatIdOf = async (id: number) => (await ask<CustomerDetail>(owner, `GET ${customerPath}/customer/${id}`)).content.userWxId
  const { wechatId, shopWechatId, customerId: first } = qingyang
  const second = (await contacts()).find(each => each.customerId && each.customerId !== first)!.customerId!
  const link = (customerId: number) => ask(owner, `PATCH ${path}/wechat_bind`, { wechatId, shopWechatId, shopId, customerId })
  const coupons = [{ coupon: { id: 551 }, num: 1 }]
  const give = () =>
    ask(owner, `POST ${customerPath}/customer_coupon`, { customerId: first, optType: 'SEND', coupons, toWxId: wechatId, shopWechatId })

  expect(await wechatIdOf(first!)).toBe(wechatId)
  await link(second)
  expect([await wechatIdOf(first!), await wechatIdOf(second)]).toEqual([undefined, wechatId])
  expect((await give()).code).toBe('CONTACT_CHANGED')
  await link(first!)
  expect((await give()).code).toBe('SUCCESS')
  expect((await read(qingyang)).content[0]).toMatchObject({ isSend: 'Y', content: expect.stringContaining('优惠券') })

  // While the account is offline, the message waits in the chat.
  const stored = backend.salons.get(lanxin)!.serviceAccounts.get(account.id)!
  stored.loginStatus = 'OFFLINE'
  expect((await give()).code).toBe('SUCCESS')
  stored.loginStatus = 'ONLINE'
  expect((await read(qingyang)).content[0]).toMatchObject({ isSend: 'N' })
})

test.each([owner, beautician])('accounts have as many unread messages as their chats: $title', async person => {
  const { shopWechats = [] } = (await ask<ShopWechats>(person, `GET ${path}/shop_wechat?shopId=${shopId}`)).content
  const { unReadCount } = shopWechats.find(({ id }) => id === account.id)!
  const userNos = person === owner ? '' : '201'
  const sessions = await ask<WechatSession[]>(
    person,
    `GET ${path}/wechat_session?shopId=${shopId}&shopWechatId=${account.id}&userNos=${userNos}`,
  )
  expect(unReadCount).toBe(sessions.content.reduce((sum, each) => sum + each.unReadCount!, 0))
  expect(unReadCount).toBeGreaterThan(0)
})

test('deleting an account erases its chats with their unread messages', async () => {
  const { id } = accounts.find(each => each !== account)!
  const friends = () => ask<WechatContact[]>(owner, `GET ${path}/customer_wechat?shopId=${shopId}&shopWechatId=${id}`)
  const unread = async () => (await ask<number>(owner, `GET ${path}/un_read_count?shopId=${shopId}`)).content
  const friend = firstOf((await friends()).content)
  const before = await unread()
  const { unReadCount } = (await ask<ShopWechats>(owner, `GET ${path}/shop_wechat?shopId=${shopId}`)).content.shopWechats!.find(
    each => each.id === id,
  )!
  await ask(owner, `PATCH ${path}/wechat_status`, { id, status: 'DELETED' })
  expect([(await friends()).count, await unread()]).toEqual([0, before - unReadCount!])
  expect((await send(friend, '在吗')).code).toBe('NOT_FOUND')
})
