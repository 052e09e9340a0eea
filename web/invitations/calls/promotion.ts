import {
  earningRecord,
  earningsSummary,
  liveRoom,
  promotedItem,
  type codePage,
  type EarningRecord,
  type EarningsSummary,
  type linkingPage,
  type LiveRoom,
  type PromotedItem,
  type withdrawal,
} from '../records/promotion'
import { read, write } from '@/core/request/calls'
import { list, optional, shape, text, yesNo, type RecordOf } from '@/core/request/shape'
import type { Id, Paging, YesNo } from '@/core/wire'

export const getEarnings = read<{ userId: Id }, EarningsSummary>('GET /user/{merchantId}/user_profit', { returns: earningsSummary })
export const getEarningHistory = read<{ userId: Id }, EarningRecord[]>('GET /user/{merchantId}/user_profit_history', {
  returns: list(earningRecord),
})

/** Loads the products for which employees earn a commission. */
export const getPromotedItems = read<Paging & { orderCloums: 'USER_PROFIT'; orderSorts: 'asc' | 'desc' }, PromotedItem[]>(
  'GET /mall/{merchantId}/mp_mall_item/',
  {
    returns: list(promotedItem),
    sends: page => ({ ...page, isProfit: 'Y' }),
  },
)
export const getLiveRooms = read<void, LiveRoom[]>('GET /mall/{merchantId}/webcast_room', {
  returns: list(liveRoom),
  sends: () => ({ pageNum: 0 }),
})
export const getPromotionConfig = read<void, { isWebcastEnable?: YesNo }>('GET /user/{merchantId}/profit_config', {
  returns: shape({ isWebcastEnable: optional(yesNo) }),
})

/** Reads the address of a picture or link from a reply. Returns `undefined` if it is missing, which makes the request fail. */
const address = (value: unknown) => text(value) || (undefined as unknown as string)

interface GiftCode {
  type: 'MALL_USER_PRESENT'
  userPresentId: Id
  userId: Id
  userShopId: Id | null
}
/** Loads the mini-program code with which a customer gets a gift. Unlike in `getMallCode`, the path has no slash at the end. */
export const getGiftCode = read<GiftCode, string>('GET /mall/{merchantId}/qr_code', { returns: address })

/** A mini-program code that opens the employee's page in the online mall, or a product of the mall. */
type MallCode = { type: 'MALL_USER_PROFIT'; no: Id; isLimit: 'N' } | { type: 'MALL_ITEM_USER_PROFIT'; id: Id; no: Id; isLimit: 'N' }
export type PosterCodeType = (GiftCode | MallCode)['type']
export const getMallCode = read<MallCode, string>('GET /mall/{merchantId}/qr_code/', { returns: address })
export const createLiveRoomCode = read<LiveRoom, { mpQrCode: string }>('POST /user/{merchantId}/webcast_qr_code', {
  returns: shape({ mpQrCode: address }),
})
/** Creates a mini-program code for a page of the merchant's mini program, and returns the path of its picture. */
export const createPageCode = read<RecordOf<typeof codePage>, string>('POST /mall/{merchantId}/mp_qr_code', { returns: address })

export const sendWithdrawalCode = write<{ codeKey: string; captchaVerification: string }, null>('GET /merchant/{merchantId}/sms_code')
export const withdrawEarnings = write<RecordOf<typeof withdrawal>, null>('POST /merchant/{merchantId}/user_profit_withdraw/', {
  changes: 'profit',
})
/** Creates a link that opens the mini program in which employees link their WeChat account. */
export const createLinkingAddress = read<RecordOf<typeof linkingPage>, string>('POST /mall/{merchantId}/url_scheme/', {
  returns: address,
})
