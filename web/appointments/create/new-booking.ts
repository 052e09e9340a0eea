import type { CustomerDetail } from '@/core/records/customer'
import type { BookingCreation } from '@/core/records/booking'
import { listBookedItems, type BookableBenefit } from '@/salon/booking/benefits'
import type { BookingDraft } from '../booking-fields/use-booking'
import type { BookingProposal } from '../pages'

const storedCustomerFields = [
  'id',
  'no',
  'name',
  'mobile',
  'avatar',
  'shopId',
  'distributionUserNo',
  'stage',
  'classifyCode',
  'classifySubCode',
  'classifyThdCode',
  'openid',
  'mpOpenid',
  'isPolling',
  'users',
  'viTags',
] as const

interface NewBooking {
  draft: BookingDraft
  customer: Partial<CustomerDetail> & { id: number }
  benefits: readonly BookableBenefit[]
  shopId: number
  chat: Pick<BookingProposal, 'toWxId' | 'schemeUrl' | 'shopWechatId'>
}

export function newBooking({ draft, customer, benefits, shopId, chat }: NewBooking): BookingCreation {
  const { start, end, staff, bed, choice, remark } = draft
  const { toWxId, schemeUrl, shopWechatId } = chat
  return {
    shopId,
    customerId: customer.id,
    customer: Object.fromEntries(storedCustomerFields.map(name => [name, customer[name]])) as unknown as BookingCreation['customer'],
    property: listBookedItems(benefits, choice),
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
