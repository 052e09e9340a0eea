import type {
  createLinkingAddress,
  createLiveRoomCode,
  createPageCode,
  getEarningHistory,
  getEarnings,
  getGiftCode,
  getLiveRooms,
  getMallCode,
  getPromotedItems,
  getPromotionConfig,
  sendWithdrawalCode,
  withdrawEarnings,
} from '@/invitations/calls/promotion'
import { liveRoom, withdrawal } from '@/invitations/records/promotion'
import type { Routes } from '../api'
import { found, ok, page, Refusal } from '../replies'
import type { Staff } from '../salon/records'
import { refuseUnless } from '../sign-in/roles'
import { sendCode } from '../sign-in/sms-codes'
import { historyOf, summariseEarnings } from './earnings'
import { listLiveRooms, mallItems } from './mall'
import { linkedWechatOf, payOut } from './payouts'
import { drawPosterCode, readOffer } from './poster-codes'

function refuseUnlessOwnEarnings(me: Staff, userId: unknown) {
  refuseUnless(me, 'openPromotion')
  if (Number(userId) !== me.id) throw new Refusal('AUTHORITY_FAIL', '只能查看和提取自己的收益')
}

export const promotionRoutes: Routes = ({ forStaff, forAnyone }, backend) => {
  const { captchas, uploads, salons } = backend

  forStaff<typeof getEarnings>('GET /user/{merchantId}/user_profit', ({ salon, me, query }) => {
    refuseUnlessOwnEarnings(me, query.userId)
    return ok(summariseEarnings(salon, me.id))
  })
  forStaff<typeof getEarningHistory>('GET /user/{merchantId}/user_profit_history', ({ salon, me, query }) => {
    refuseUnlessOwnEarnings(me, query.userId)
    const history = historyOf(salon, me.id).map(({ userId: _, isCancelled: __, ...record }) => record)
    return ok(history, { count: history.length })
  })

  forStaff<typeof getPromotedItems>('GET /mall/{merchantId}/mp_mall_item/', ({ query }) =>
    page(
      [...mallItems].sort((a, b) => b.userProfit! - a.userProfit!),
      query,
    ),
  )
  forStaff<typeof getLiveRooms>('GET /mall/{merchantId}/webcast_room', ({ salon }) => ok(listLiveRooms(salon)))
  forStaff<typeof getPromotionConfig>('GET /user/{merchantId}/profit_config', () => ok({ isWebcastEnable: 'Y' }))

  forStaff<typeof getGiftCode | typeof getMallCode>('GET /mall/{merchantId}/qr_code', ({ salon, me, query }) =>
    ok(drawPosterCode(salon, uploads, found(readOffer(salon, query, me.id)))),
  )
  forStaff<typeof createLiveRoomCode>('POST /user/{merchantId}/webcast_qr_code', liveRoom, ({ salon, me, body }) => {
    const { no } = found(listLiveRooms(salon).find(room => room.no === body.no))
    return ok({ mpQrCode: drawPosterCode(salon, uploads, { kind: 'live', userId: me.id, room: no }) })
  })
  forStaff<typeof createPageCode>('POST /mall/{merchantId}/mp_qr_code', ({ salon, me }) =>
    ok(drawPosterCode(salon, uploads, { kind: 'page', userId: me.id })),
  )

  forStaff<typeof sendWithdrawalCode>('GET /merchant/{merchantId}/sms_code', ({ session: { account }, query }) => {
    if (query.codeKey !== account.mobile) throw new Refusal('AUTHORITY_FAIL', '验证码只能发送到您注册的手机号')
    captchas.spend(query.captchaVerification)
    sendCode(account)
    return ok()
  })
  forStaff<typeof withdrawEarnings>(
    'POST /merchant/{merchantId}/user_profit_withdraw/',
    withdrawal,
    ({ salon, me, session: { account }, body }) => {
      payOut(backend, { salon, userId: me.id, account, smsCode: String(body.smsCode), openId: body.openId, amount: Number(body.amount) })
      return ok(null, { code: 'WITHDRAW_SUCCESS', message: '提现申请已提交' })
    },
  )

  // Employees who are about to link their WeChat account, by the key in the address of the page `site/link-wechat.html`.
  const linkings = new Map<string, { merchantId: number; userId: number }>()
  forStaff<typeof createLinkingAddress>('POST /mall/{merchantId}/url_scheme/', ({ salon, me, request }) => {
    const key = crypto.randomUUID()
    linkings.set(key, { merchantId: salon.id, userId: me.id })
    return ok(`http://${request.headers.host}/site/link-wechat.html?key=${key}`)
  })
  forAnyone('GET /mall/link_wechat/:key', ({ params }) => {
    const { merchantId, userId } = found(linkings.get(params.key!))
    linkings.delete(params.key!)
    const salon = salons.get(merchantId)!
    linkedWechatOf(salon).set(userId, `wallet-${userId}`)
    const { shopId } = salon.staff.get(userId)!
    backend.sockets.announceChange({ merchantId, shopId, type: 'STAFF' })
    return ok(null, { message: '请返回应用继续提现' })
  })
}
