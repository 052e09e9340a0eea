import type {
  getCustomerGifts,
  getInviter,
  getInvitedFriends,
  getInviters,
  getStaffGifts,
  giveGifts,
  markFriendsRead,
} from '@/invitations/calls/invitations'
import { giftDistribution, seenFriends, type FriendPage, type InviterPage } from '@/invitations/records/invitation'
import type { Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import { ok, page, Refusal } from '../replies'
import type { Salon } from '../salon/salon'
import { giftInvitationsOf, listInvitations, statusOf, summariseInviter, type Invitation } from './friends'
import { customerGiftsOf, giveGiftsToCustomer, staffGiftsOf } from './gifts'

function findVisibleInvitations({ salon, customers }: Pick<StaffCall, 'salon' | 'customers'>, shopIds?: string) {
  const inviters = new Map(customers({ shopIds }).map(customer => [customer.id, customer]))
  return { inviters, invitations: listInvitations(salon).filter(({ inviterId }) => inviters.has(inviterId)) }
}

type Query = Record<string, string | undefined>
/** Status of a friend for each filter that the web app sends. */
const wantedStatus = new Map([
  ['UN_SERVICE', 'UN_SERVICE'],
  ['UN_CONVERT', 'SERVICE'],
  ['CONVERT', 'CONVERT'],
])

/**
 * Returns the reply with a page of the customers who invite friends, and with the totals of all pages. Customers with the most friends who
 * have come to the shop through a gift are listed first.
 */
function replyWithInviters(call: StaffCall, query: Query) {
  const { salon } = call
  const { inviters, invitations } = findVisibleInvitations(call, query.shopIds)
  const byInviter = new Map<Id, Invitation[]>([...inviters.keys()].map(id => [id, []]))
  for (const invitation of invitations) byInviter.get(invitation.inviterId)!.push(invitation)
  const rows = [...inviters.values()].filter(({ id, isInvitor }) => isInvitor === 'Y' || byInviter.get(id)!.length)
  const records = rows.map(customer => summariseInviter(salon, customer, byInviter.get(customer.id)!))
  records.sort((a, b) => b.purchaseTimes! - a.purchaseTimes! || (b.customer.lastServiceTime ?? 0) - (a.customer.lastServiceTime ?? 0))
  const { content: items, count } = page(records, query)
  const withGift = invitations.filter(({ gift }) => gift)
  const gifted = new Set([...customerGiftsOf(salon).values()].map(({ customerId }) => customerId))
  const invitersByGift = rows.filter(({ id }) => gifted.has(id) || byInviter.get(id)!.some(({ gift }) => gift)).length
  const inviteSumVo = {
    inviteNum: rows.length,
    presentInviteNum: invitersByGift,
    importInviteNum: rows.length - invitersByGift,
    friendNum: invitations.length,
    presentFriendNum: withGift.length,
    importFriendNum: invitations.length - withGift.length,
  }
  return ok<InviterPage>({ items, inviteSumVo }, { count })
}

function replyWithFriends(call: StaffCall, query: Query) {
  const { salon } = call
  const { inviters, invitations } = findVisibleInvitations(call, query.shopIds)
  const ofInviter = query.customerId ? invitations.filter(({ inviterId }) => inviterId === Number(query.customerId)) : invitations
  const count = (status: string) => ofInviter.filter(each => statusOf(each) === status).length
  const wanted = wantedStatus.get(query.customerStatus ?? '')
  const matching = ofInviter.filter(each => !wanted || statusOf(each) === wanted).sort((a, b) => b.receiveDate - a.receiveDate)
  const { content, count: total } = page(matching, query)
  const toInvitationReply = (invitation: Invitation) => {
    const customer = salon.customers.get(invitation.friendId)!
    const { gift: present, isRead, receiveDate, serviceDate, convertDate } = invitation
    return {
      customer,
      parentCustomer: inviters.get(invitation.inviterId),
      gender: customer.gender,
      customerStatus: statusOf(invitation),
      isRead,
      isInit: present ? ('N' as const) : ('Y' as const),
      present,
      receiveDate,
      serviceDate,
      convertDate,
    }
  }
  return ok<FriendPage>(
    {
      items: content.map(toInvitationReply),
      inviteCount: ofInviter.length,
      unServiceCount: count('UN_SERVICE'),
      unConvertCount: count('SERVICE'),
      convertCount: count('CONVERT'),
    },
    { count: total },
  )
}

/**
 * Checks and returns the gifts that an employee wants to give to customers, but doesn't give them yet. Refuses gifts that turn their buyer
 * into an inviter, because employees only share these as a poster.
 */
function parseGifts(salon: Salon, userId: number, { presentList = [], customerList = [] }: Parameters<typeof giveGifts>[0]) {
  if (!presentList.length || !customerList.length) throw new Refusal('INVALID_PARAMS', '请选择顾客和礼品')
  const total = (id: Id) => presentList.reduce((sum, each) => sum + (each.userPresentId === id ? each.num : 0), 0)
  return presentList.map(({ userPresentId, num }) => {
    const holding = staffGiftsOf(salon).get(Number(userPresentId))
    if (holding?.userId !== userId || holding.present.presentType === 'INVITE') throw new Refusal('NOT_FOUND', '没有找到该礼品')
    if (!Number.isInteger(num) || num < 1) throw new Refusal('INVALID_PARAMS', '分配数必须是大于0的整数')
    if (total(userPresentId) * customerList.length > holding.stockNum) throw new Refusal('STOCK_LACK', `${holding.present.name}余量不足`)
    return { holding, num }
  })
}

export const invitationRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getInviters | typeof getInvitedFriends>('GET /customer/{merchantId}/customer_invite', call => {
    const query = call.query as Query
    return query.isInvite === 'Y' ? replyWithInviters(call as StaffCall, query) : replyWithFriends(call as StaffCall, query)
  })

  forStaff<typeof getInviter>('GET /customer/{merchantId}/customer_invite/:id', ({ salon, id, customer }) =>
    ok(
      summariseInviter(
        salon,
        customer(id),
        listInvitations(salon).filter(({ inviterId }) => inviterId === id),
      ),
    ),
  )

  forStaff<typeof markFriendsRead>('PATCH /customer/{merchantId}/customer_invite', seenFriends, call => {
    const { shopsIds, customerId } = call.body
    const { inviters } = findVisibleInvitations(call, shopsIds ? String(shopsIds) : undefined)
    for (const invitation of giftInvitationsOf(call.salon).values()) {
      if (inviters.has(invitation.inviterId) && (!customerId || invitation.inviterId === Number(customerId))) invitation.isRead = 'Y'
    }
    return ok()
  })

  forStaff('GET /customer/{merchantId}/num_of_invite_new', call => {
    const { invitations } = findVisibleInvitations(call, call.query.shopIds)
    return ok(invitations.some(({ isRead }) => isRead === 'N') ? 0 : 1)
  })

  forStaff<typeof getStaffGifts>('GET /user/{merchantId}/user_present/:userId', ({ salon, me, params }) =>
    ok(staffGiftsOf(salon).where(({ userId }) => userId === me.id && userId === Number(params.userId))),
  )

  forStaff<typeof getCustomerGifts>('GET /customer/{merchantId}/mp_customer_present', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    return ok(customerGiftsOf(salon).where(({ customerId }) => customerId === id))
  })

  forStaff<typeof giveGifts>('POST /user/{merchantId}/user_present', giftDistribution, ({ salon, me, body, customer, announceChange }) => {
    const given = parseGifts(salon, me.id, body as Parameters<typeof giveGifts>[0])
    const customers = body.customerList!.map(({ id }) => customer(id))
    for (const { holding, num } of given) {
      holding.stockNum -= num * customers.length
      for (const { id } of customers) giveGiftsToCustomer(salon, id, me.id, holding, num, Date.now())
    }
    announceChange('INVITATION', me.shopId)
    return ok()
  })
}
