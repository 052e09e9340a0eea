import type { Fen, Id } from '@/core/wire'
import type { Backend } from '../backend'
import { notifyStaff } from '../notifications/notify-staff'
import { Refusal } from '../replies'
import { perSalon, type Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import type { Account } from '../sign-in/accounts'
import { spendCode } from '../sign-in/sms-codes'
import { earningsOf, summariseEarnings } from './earnings'

const yuan = 100
/** Lowest amount of a payout. The app has the same limit, and one for each payout, in `web/invitations/withdrawal/use-withdrawal.ts`. */
const least = 1 * yuan
const mostPerDay = 500 * yuan
const payoutsPerDay = 5

/** Behaviour of the simulated payment provider: milliseconds until it has paid, and whether it fails. */
export const walletOf = perSalon(() => ({ ms: 4000, fails: false }))
/** Id of the WeChat account that each employee has linked for payouts. */
export const linkedWechatOf = perSalon(() => new Map<Id, string>())

interface Payout {
  salon: Salon
  userId: Id
  account: Account
  smsCode: string
  openId: unknown
  amount: Fen
}

function refuseUnlessAllowed({ salon, userId, openId, amount }: Payout) {
  const linked = linkedWechatOf(salon).get(userId)
  if (!linked || openId !== linked) throw new Refusal('AUTHORITY_FAIL', '提现账户与您绑定的微信不一致')
  if (!Number.isInteger(amount) || amount < least) throw new Refusal('INVALID_PARAMS', '提现金额不正确')
  const today = earningsOf(salon).where(
    each =>
      each.userId === userId
      && each.type === 'WITHDRAW'
      && !each.mode
      && each.status !== 'HISTORY'
      && each.consumeTime >= midnight(Date.now()),
  )
  const paid = today.reduce((sum, { balance }) => sum + balance, 0)
  if (today.length >= payoutsPerDay || paid + amount > mostPerDay) throw new Refusal('WITHDRAW_LIMIT', '已超过今天的提现次数或总额')
  if (amount > summariseEarnings(salon, userId).balance) throw new Refusal('WITHDRAW_FAIL', '可提现金额不足')
}

/**
 * Deducts an amount from an employee's earnings and starts to pay it out. Notifies the employee when the money has arrived, or when the
 * payout has failed and the amount is available again.
 */
export function payOut(backend: Backend, payout: Payout) {
  const { salon, userId, account, smsCode, amount } = payout
  refuseUnlessAllowed(payout)
  spendCode(account, smsCode)
  const record = earningsOf(salon).add({
    userId,
    type: 'WITHDRAW',
    status: 'PROCESSING',
    balance: amount,
    consumeTime: Date.now(),
  })

  const { ms, fails } = walletOf(salon)
  setTimeout(() => {
    record.status = fails ? 'HISTORY' : 'NORMAL'
    const { shopId } = salon.staff.get(userId)!
    backend.sockets.announceChange({ merchantId: salon.id, shopId, type: 'PROFIT' })
    const text = `提现¥${amount / yuan}${fails ? '失败，已退回可提现金额' : '已到账'}`
    notifyStaff(backend, salon, userId, { title: '收益', text, module: 'PROFIT', ext: { type: 'USER_PROFIT' } })
  }, ms).unref()
}
