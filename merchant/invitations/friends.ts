import type { FriendStatus, Gift, InviterRecord } from '@/invitations/records/invitation'
import type { EpochMs, Id, YesNo } from '@/core/wire'
import { isMember } from '../customers/customer-totals'
import { percent } from '../salon/figures'
import type { Customer } from '../salon/records'
import { perSalon, type Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'
import { customerGiftsOf } from './gifts'

/** Record of a customer (the friend) whom another customer (the inviter) has invited. */
export interface Invitation {
  id: Id
  inviterId: Id
  friendId: Id
  /** Gift through which the friend came. Missing if an employee entered the inviter when registering the friend. */
  gift?: Gift
  /** Id of the employee who gave the inviter the gift. */
  userId?: Id
  isRead: YesNo
  receiveDate: EpochMs
  serviceDate?: EpochMs
  convertDate?: EpochMs
}

/** Invited friends who came through a gift. `listInvitations` also returns the others. */
export const giftInvitationsOf = perSalon(({ id }) => new Table<Invitation>(firstId(id)))

/** Returns all invited friends who are valid customers, including those whose inviter was entered by an employee. */
export function listInvitations(salon: Salon): Invitation[] {
  const throughGifts = new Map(
    giftInvitationsOf(salon)
      .toJSON()
      .map(invitation => [invitation.friendId, invitation]),
  )
  return salon.customers
    .where(({ inviteCustomerId, isInvalid }) => !!inviteCustomerId && isInvalid === 'N')
    .map(friend => {
      const { id, inviteCustomerId, createTs, lastServiceTime } = friend
      const recorded = throughGifts.get(id)
      const serviceDate = recorded?.serviceDate ?? lastServiceTime
      return {
        id,
        friendId: id,
        inviterId: inviteCustomerId!,
        isRead: 'Y',
        receiveDate: createTs,
        ...recorded,
        serviceDate,
        convertDate: recorded?.convertDate ?? (isMember(friend) ? serviceDate : undefined),
      }
    })
}

/** Number of times that each customer has shared gifts in the mini program. */
export const sharesOf = perSalon(() => new Map<Id, number>())

export const statusOf = ({ serviceDate, convertDate }: Invitation): FriendStatus =>
  convertDate ? 'CONVERT' : serviceDate ? 'SERVICE' : 'UN_SERVICE'

/**
 * Returns a customer's figures as an inviter. Friends without a gift only count for `isRead`, which is "N" if there are friends that no
 * employee has looked at yet.
 */
export function summariseInviter(salon: Salon, customer: Customer, invitations: Invitation[]): InviterRecord {
  const received = invitations.filter(({ gift }) => gift)
  const came = received.filter(({ serviceDate }) => serviceDate)
  const converted = came.filter(({ convertDate }) => convertDate)
  const held = customerGiftsOf(salon).where(({ customerId }) => customerId === customer.id)
  return {
    customer,
    customerId: customer.id,
    customerShopId: customer.shopId,
    gender: customer.gender,
    isRead: invitations.some(({ isRead }) => isRead === 'N') ? 'N' : 'Y',
    presentNum: held.reduce((sum, { stockNum }) => sum + stockNum, 0),
    shareTimes: sharesOf(salon).get(customer.id) ?? 0,
    receiveTimes: received.length,
    purchaseTimes: came.length,
    convertTimes: converted.length,
    giftReceiveTimes: received.length,
    serviceRate: percent(came.length, received.length),
    convertRate: percent(converted.length, came.length),
  }
}
