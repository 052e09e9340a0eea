import type { EarningRecord } from '@/invitations/records/promotion'
import type { Fen, Id } from '@/core/wire'
import { Refusal } from '../replies'
import { staffFields } from '../salon/assignment'
import type { Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { earningsOf, type Earning } from './earnings'
import { giftInvitationsOf, sharesOf } from './friends'
import { customerGiftsOf, staffGiftsOf, giveFirstGifts } from './gifts'
import { listLiveRooms, mallItems } from './mall'
import { posterCodesOf, type Offer } from './poster-codes'

function refuse(message: string): never {
  throw new Refusal('NOT_POSSIBLE', message)
}

/**
 * Adds a new customer who came through a gift or a poster. Shop, department and employees are those of the inviter or of the employee who
 * showed the poster.
 */
function registerFriend(
  salon: Salon,
  name: string,
  { shopId, departmentNo, users }: Pick<Customer, 'shopId' | 'departmentNo' | 'users'>,
  inviterId?: Id,
) {
  const number = salon.id * 10_000 + salon.customers.size + 1
  return salon.customers.add({
    name,
    no: String(number),
    mobile: `198${String(number).padStart(8, '0')}`,
    gender: 'F',
    departmentNo,
    sourceCode: 'INVITE',
    remark: [],
    tags: [],
    serviceCycle: 30,
    consumeTotal: 0,
    stage: 'POTENTIAL',
    isInvitor: 'N',
    isInvalid: 'N',
    createTs: Date.now(),
    shopId,
    inviteCustomerId: inviterId,
    ...staffFields(users.map(user => ({ ...user, since: Date.now() }))),
  })
}

function addEarning(salon: Salon, userId: Id, type: EarningRecord['type'], balance: Fen, sourceCustomer: Customer, more: Partial<Earning>) {
  earningsOf(salon).add({ userId, type, status: 'NORMAL', balance, consumeTime: Date.now(), sourceCustomer, ...more })
}

/**
 * Adds a new customer (the friend) who claims a gift that another customer has shared. If the friend has to pay for the gift, also adds the
 * employee's commission; for a free gift, `useGift` adds it.
 */
export function claimGift(salon: Salon, inviter: Customer, name: string) {
  const [holding] = customerGiftsOf(salon).where(({ customerId, stockNum }) => customerId === inviter.id && stockNum > 0)
  if (!holding) refuse(`${inviter.name} has no gift to share.`)
  const { present: gift, userId } = holding
  holding.stockNum -= 1
  sharesOf(salon).set(inviter.id, (sharesOf(salon).get(inviter.id) ?? 0) + 1)
  const friend = registerFriend(salon, name, inviter, inviter.id)
  giftInvitationsOf(salon).add({ inviterId: inviter.id, friendId: friend.id, gift, userId, isRead: 'N', receiveDate: Date.now() })
  if (gift.type === 'buy' && gift.rebateUserFee)
    addEarning(salon, userId, 'BUY_PRESENT', gift.rebateUserFee, friend, { orderItem: { name: gift.name } })
  return { friend, gift, userId }
}

/**
 * Lets an invited friend use the gift in the shop, which counts as a visit. If the gift was free, also adds the commission of the employee
 * who gave it away.
 */
export function useGift(salon: Salon, friend: Customer) {
  const invitation = giftInvitationsOf(salon)
    .where(({ friendId }) => friendId === friend.id)
    .at(-1)
  if (!invitation?.gift || invitation.serviceDate) refuse(`${friend.name} has no gift to use.`)
  const { gift, userId } = invitation
  invitation.serviceDate = friend.lastServiceTime = Date.now()
  if (gift.type !== 'buy' && gift.rebateUserFee)
    addEarning(salon, userId!, 'FREE_PRESENT', gift.rebateUserFee, friend, { orderItem: { name: gift.name } })
  return userId!
}

/** Makes an invited friend a member, as after a purchase, but adds neither a bill nor earnings. */
export function becomeMember(salon: Salon, friend: Customer) {
  const invitation = giftInvitationsOf(salon)
    .where(({ friendId }) => friendId === friend.id)
    .at(-1)
  if (!invitation?.serviceDate) refuse(`${friend.name} hasn't come to the shop yet.`)
  invitation.convertDate = Date.now()
  friend.stage = 'MEMBER'
}

/**
 * Adds a new customer who scans the QR code of a poster (`text`), and takes the gift or buys the product. Also adds the commission of the
 * employee who showed the poster.
 */
export function scanPoster(salon: Salon, text: string, name: string) {
  const code = posterCodesOf(salon).get(text) ?? refuse(`No poster has the code ${text}.`)
  const { offer } = code
  if (offer.kind === 'gift' && !staffGiftsOf(salon).get(offer.holdingId)?.stockNum) refuse('The gift is gone.')
  const { shopId = salon.shops[0]!.id, departmentNo = '', levels, no } = salon.staff.get(offer.userId)!
  const users = levels.slice(0, 1).map(({ positionNo }) => ({ positionNo, no, since: Date.now() }))
  const customer = registerFriend(salon, name, { shopId, departmentNo, users })
  if (offer.kind === 'gift') takeGift(salon, customer, offer)
  else buyFromMall(salon, customer, offer)
  return { customer, userId: offer.userId }
}

/** Simulates that a new customer takes the gift on a poster. Doesn't check whether the gift is in stock. */
function takeGift(salon: Salon, customer: Customer, { userId, holdingId }: Offer & { kind: 'gift' }) {
  const holding = staffGiftsOf(salon).get(holdingId)!
  const {
    present: { name, rebateUserFee, type },
  } = holding
  holding.stockNum -= 1
  giveFirstGifts(salon, customer.id, userId, Date.now())
  if (rebateUserFee)
    addEarning(salon, userId, type === 'buy' ? 'BUY_PRESENT_USER' : 'FREE_PRESENT_USER', rebateUserFee, customer, { orderItem: { name } })
}

/**
 * Simulates that a customer buys a product through a poster, but adds only the employee's commission. If the poster isn't for a single
 * product, the customer buys the second product in the mall.
 */
function buyFromMall(salon: Salon, customer: Customer, offer: Exclude<Offer, { kind: 'gift' }>) {
  const { name, userProfit = 0, marketingType } = mallItems.find(({ id }) => offer.kind === 'item' && id === offer.itemId) ?? mallItems[1]!
  const orderItem = { mallItemName: name, marketingType }
  if (offer.kind !== 'live') {
    return addEarning(salon, offer.userId, 'MALL_ITEM', userProfit, customer, { orderItem, isPending: marketingType === 'GROUP_BUYING' })
  }
  const roomTitle = listLiveRooms(salon).find(({ no }) => no === offer.room)!.title
  addEarning(salon, offer.userId, 'WEBCAST_PURCHASE', userProfit, customer, {
    orderItem: { ...orderItem, userProfitSceneBody: { roomTitle } },
  })
}

/**
 * Cancels a customer's latest valid order and takes the commission back from the employee. A gift for which the employee got a commission
 * also counts as an order.
 */
export function cancelOrder(salon: Salon, customer: Customer) {
  const order = earningsOf(salon)
    .where(
      ({ sourceCustomer, status, mode, isCancelled }) => sourceCustomer?.id === customer.id && status === 'NORMAL' && !mode && !isCancelled,
    )
    .at(-1)
  if (!order) refuse(`${customer.name} has ordered nothing.`)
  const { id, ...ordered } = order
  if (order.isPending) earningsOf(salon).delete(id)
  else {
    earningsOf(salon).add({ ...ordered, mode: 'ROLLBACK', consumeTime: Date.now() })
    order.isCancelled = true
  }
  return order.userId
}

export function completeGroups(salon: Salon, userId: Id) {
  for (const order of earningsOf(salon).where(each => each.userId === userId && !!each.isPending)) {
    Object.assign(order, { isPending: false, consumeTime: Date.now() })
  }
}
