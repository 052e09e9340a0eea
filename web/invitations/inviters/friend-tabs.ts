import type { FriendQuery } from '../calls/invitations'
import type { FriendCounts } from '../records/invitation'

export interface FriendTab {
  label: string
  count: keyof FriendCounts
  customerStatus?: FriendQuery['customerStatus']
}
export const friendTabs: FriendTab[] = [
  { label: '好友总数', count: 'inviteCount' },
  { label: '未到店', count: 'unServiceCount', customerStatus: 'UN_SERVICE' },
  { label: '未转化', count: 'unConvertCount', customerStatus: 'UN_CONVERT' },
  { label: '已转化', count: 'convertCount', customerStatus: 'CONVERT' },
]

export const friendOrder = { orderCloums: 'i.PURCHASE_TIMES', orderSorts: 'desc' } as const
