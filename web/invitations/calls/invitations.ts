import {
  friendPage,
  giftHolding,
  inviterPage,
  inviterRecord,
  type FriendPage,
  type GiftDistribution,
  type GiftHolding,
  type InviterPage,
  type InviterRecord,
  type seenFriends,
} from '../records/invitation'
import type { PositionNo } from '@/core/records/staff'
import { read, write } from '@/core/request/calls'
import { list, type RecordOf } from '@/core/request/shape'
import type { Id, Paging, YesNo } from '@/core/wire'

interface InvitationQuery extends Paging {
  shopIds?: Id
  /** Only includes the customers of the adviser or beautician with this staff number. */
  userNo?: string
  /** Columns by which the server sorts, separated by commas. */
  orderCloums?: string
  orderSorts?: 'asc' | 'desc'
}

export const getInviters = read<InvitationQuery, InviterPage>('GET /customer/{merchantId}/customer_invite', {
  returns: inviterPage,
  sends: query => ({ ...query, isInvite: 'Y' }),
})
export const getInviter = read<{ id: Id; shopId?: Id }, InviterRecord>('GET /customer/{merchantId}/customer_invite/:id', {
  returns: inviterRecord,
})

export interface FriendQuery extends InvitationQuery {
  /** Id of an inviter whose friends are loaded. By default, the friends of all inviters are loaded. */
  customerId?: Id
  customerStatus?: 'UN_SERVICE' | 'UN_CONVERT' | 'CONVERT'
}
export const getInvitedFriends = read<FriendQuery, FriendPage>('GET /customer/{merchantId}/customer_invite', {
  returns: friendPage,
  sends: query => ({ ...query, isInvite: 'N' }),
})
/** Marks invited friends as seen. `changes` is missing on purpose, so that the list of friends doesn't reload. */
export const markFriendsRead = write<Omit<RecordOf<typeof seenFriends>, 'isRead'>, null>('PATCH /customer/{merchantId}/customer_invite', {
  sends: friends => ({ ...friends, isRead: 'Y' satisfies YesNo }),
})

export const getStaffGifts = read<{ userId: Id; shopId?: Id; positionNo?: PositionNo }, GiftHolding[]>(
  'GET /user/{merchantId}/user_present/:userId',
  { returns: list(giftHolding) },
)
export const getCustomerGifts = read<{ merchantId: Id; customerId: Id; status: 'NORMAL' }, GiftHolding[]>(
  'GET /customer/{merchantId}/mp_customer_present',
  { returns: list(giftHolding) },
)

export const giveGifts = write<GiftDistribution, null>('POST /user/{merchantId}/user_present', { changes: 'invitation' })
