import { expect, test } from 'vitest'
import type { EarningRecord, EarningsSummary } from '@/invitations/records/promotion'
import type { FriendPage, GiftHolding, InviterPage } from '@/invitations/records/invitation'
import type { SignedInUser } from '@/core/records/staff'
import { createControls } from '../controls/controls'
import { lanxin } from '../demo/people'
import { firstOf } from '../salon/table'
import { adviser, beautician, headOffice, openTestServer, owner } from '../test-server'
import { giftInvitationsOf, listInvitations, statusOf } from './friends'
import { staffGiftsOf } from './gifts'
import { posterCodesOf } from './poster-codes'

const { ask, backend } = await openTestServer()
const controls = createControls(backend)
const salon = backend.salons.get(lanxin)!
const me = firstOf(backend.accounts.find(beautician.mobile).posts.map(({ staff }) => staff))

const summary = () => ask<EarningsSummary>(beautician, `GET /user/${lanxin}/user_profit?userId=${me.id}`).then(({ content }) => content)
const history = () =>
  ask<EarningRecord[]>(beautician, `GET /user/${lanxin}/user_profit_history?userId=${me.id}`).then(({ content }) => content)
const holdings = () => ask<GiftHolding[]>(beautician, `GET /user/${lanxin}/user_present/${me.id}`).then(({ content }) => content)
const invites = (query: string) => `GET /customer/${lanxin}/customer_invite?${query}`

test('friends, inviters and totals agree, within what each role sees', async () => {
  for (const person of [headOffice, owner, adviser, beautician]) {
    const { content, count } = await ask<InviterPage>(person, invites('isInvite=Y&pageNum=1&pageSize=20'))
    const friends = await ask<FriendPage>(person, invites('isInvite=N&pageNum=1&pageSize=20'))
    const { inviteCount, unServiceCount, unConvertCount, convertCount } = friends.content
    expect(content.inviteSumVo?.inviteNum).toBe(count)
    expect(inviteCount).toBe(content.inviteSumVo?.friendNum)
    expect(inviteCount).toBe(unServiceCount! + unConvertCount! + convertCount!)
    expect(inviteCount).toBeGreaterThan(0)
  }
})

test('a friend whose inviter was entered by hand counts as converted in both stages of members', () => {
  const known = new Set(
    giftInvitationsOf(salon)
      .toJSON()
      .map(({ friendId }) => friendId),
  )
  const friend = firstOf(
    salon.customers.where(({ id, isInvalid, lastServiceTime }) => isInvalid === 'N' && !!lastServiceTime && !known.has(id)),
  )
  const { inviteCustomerId, stage } = friend
  friend.inviteCustomerId = firstOf(salon.customers.where(({ id }) => id !== friend.id)).id
  const statuses = (['TRIAL', 'MEMBER', 'DANGER'] as const).map(each => {
    friend.stage = each
    return statusOf(listInvitations(salon).find(({ friendId }) => friendId === friend.id)!)
  })
  expect(statuses).toEqual(['SERVICE', 'CONVERT', 'CONVERT'])
  Object.assign(friend, { inviteCustomerId, stage })
})

test('employees of every role have earnings to look at', async () => {
  for (const person of [headOffice, owner, adviser, beautician]) {
    const { id } = backend.accounts.find(person.mobile).posts[0].staff
    const { content } = await ask<EarningRecord[]>(person, `GET /user/${lanxin}/user_profit_history?userId=${id}`)
    expect(content.length).toBeGreaterThan(10)
  }
})

test('the stock falls by what every customer gets, and is unchanged if the gifts are refused', async () => {
  const holding = firstOf(await holdings())
  const customerList = salon.customers
    .where(({ users }) => users.some(({ no, positionNo }) => no === me.no && positionNo === 'SECOND'))
    .filter(({ shopId, isInvalid, isInvitor }) => shopId === me.shopId && isInvalid === 'N' && isInvitor === 'N')
    .slice(0, 3)
  const give = (num: number, lines = 1) =>
    ask(beautician, `POST /user/${lanxin}/user_present`, {
      type: 'OUT',
      userId: me.id,
      presentList: Array(lines).fill({ userPresentId: holding.id, num, present: holding.present }),
      customerList,
    })
  for (const num of [0, -3, 1.5, holding.stockNum]) expect((await give(num)).code).not.toBe('SUCCESS')
  expect((await give(1, holding.stockNum)).code).toBe('STOCK_LACK')
  expect((await holdings())[0]!.stockNum).toBe(holding.stockNum)
  expect((await give(2)).code).toBe('SUCCESS')
  expect((await holdings())[0]!.stockNum).toBe(holding.stockNum - 6)

  const before = (await summary()).balance!
  const friend = controls.claimGift({ from: customerList[0]!.mobile, name: '叶小满' })
  expect((await summary()).balance).toBe(before)
  controls.useGift({ friend })
  expect((await summary()).balance).toBe(before + holding.present.rebateUserFee!)
  expect(() => controls.useGift({ friend })).toThrow('no gift to use')
})

test('an order through a poster is credited, and taken back when it is cancelled', async () => {
  const { content } = await ask<{ id: number; userProfit: number }[]>(beautician, `GET /mall/${lanxin}/mp_mall_item/?isProfit=Y`)
  await ask(beautician, `GET /mall/${lanxin}/qr_code/?type=MALL_ITEM_USER_PROFIT&id=${content[0]!.id}&no=${me.id}`)
  const code = firstOf([...posterCodesOf(salon).keys()])
  const before = (await summary()).balance!
  const customer = controls.scanPoster({ code, name: '白露' })
  expect((await summary()).balance).toBe(before + content[0]!.userProfit)
  controls.cancelOrder({ customer })
  expect((await summary()).balance).toBe(before)
  expect((await history())[0]).toMatchObject({ mode: 'ROLLBACK', balance: content[0]!.userProfit })
})

test('a poster only offers gifts of the employee', async () => {
  const gifts = staffGiftsOf(salon)
  const askForCode = (holding?: { id: number }) =>
    ask(beautician, `GET /mall/${lanxin}/qr_code/?type=MALL_USER_PRESENT&userPresentId=${holding?.id}`)
  expect((await askForCode(gifts.where(({ userId }) => userId === me.id)[0])).code).toBe('SUCCESS')
  expect((await askForCode(gifts.where(({ userId }) => userId !== me.id)[0])).code).toBe('NOT_FOUND')
})

test('a payout needs the user’s own mobile and WeChat account, and each code pays only once', async () => {
  const {
    content: { openId },
  } = await ask<SignedInUser>(beautician, `GET /user/${lanxin}/user/${me.id}`)
  expect((await ask<SignedInUser>(owner, `GET /user/${lanxin}/user/${me.id}`)).content.openId).toBeUndefined()
  const account = backend.accounts.find(beautician.mobile)
  const sms = (mobile: string) => {
    const { token } = backend.captchas.give()
    const proof = backend.captchas.check(token, backend.captchas.solve(token))
    return ask(beautician, `GET /merchant/${lanxin}/sms_code?codeKey=${mobile}&captchaVerification=${proof}`)
  }
  expect((await sms(owner.mobile)).code).toBe('AUTHORITY_FAIL')
  expect((await sms(beautician.mobile)).code).toBe('SUCCESS')
  const smsCode = account.smsCode!.digits
  const withdraw = (fields: object) =>
    ask(beautician, `POST /merchant/${lanxin}/user_profit_withdraw/`, { openId, smsCode, amount: 1205, ...fields })

  const { balance = 0 } = await summary()
  expect((await withdraw({ openId: 'wallet-1' })).code).toBe('AUTHORITY_FAIL')
  expect((await withdraw({ amount: balance + 1 })).code).not.toBe('WITHDRAW_SUCCESS')
  expect((await withdraw({ smsCode: '0' })).code).toBe('SMS_CODE_ERROR')
  expect((await summary()).balance).toBe(balance)
  expect((await withdraw({})).code).toBe('WITHDRAW_SUCCESS')
  expect((await withdraw({})).code).toBe('SMS_CODE_ERROR')
  expect((await summary()).balance).toBe(balance - 1205)
})
