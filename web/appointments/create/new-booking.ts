import type { CustomerDetail } from '@/core/records/customer'
import type { ReservationCreation } from '@/core/records/reservation'
import { bookedItems, type BookableRight } from '@/salon/booking/rights'
import type { BookingDraft } from '../booking/use-booking'
import type { BookingProposal } from '../pages'

/** What a booking remembers of its customer. */
const remembered = [
  'id', 'no', 'name', 'mobile', 'avatar', 'shopId', 'distributionUserNo', 'stage', 'classifyCode', 'classifySubCode', 'classifyThdCode',
  'openid', 'mpOpenid', 'isPolling', 'users', 'viTags',
] as const

interface Made {
  draft: BookingDraft
  customer: Partial<CustomerDetail> & { id: number }
  rights: readonly BookableRight[]
  shopId: number
  proposal: BookingProposal
}

/** The record of a new booking, as the server takes it. */
export function newBooking({ draft, customer, rights, shopId, proposal }: Made): ReservationCreation {
  const { start, end, staff, bed, choice, remark } = draft
  const { toWxId, schemeUrl, shopWechatId } = proposal
  return {
    shopId,
    customerId: customer.id,
    customer: Object.fromEntries(remembered.map(name => [name, customer[name]])) as unknown as ReservationCreation['customer'],
    property: bookedItems(rights, choice),
    startTime: start,
    endTime: end,
    userId: staff?.id ?? null,
    userNo: staff?.no ?? null,
    userName: staff?.name ?? null,
    ...(bed && { roomNo: bed.roomNo, roomName: bed.roomName, bedNo: bed.bedNo, bedName: bed.bedName }),
    remark,
    status: 'NORMAL',
    isOccupy: 'N',
    channel: 'APP',
    ...(toWxId && { toWxId, schemeUrl, shopWechatId }),
  }
}
