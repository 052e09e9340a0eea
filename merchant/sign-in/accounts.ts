import type { AccountMerchant } from '@/core/records/sign-in'
import type { EpochMs, Id } from '@/core/wire'
import { demoPeople, lockedOut } from '../demo/people'
import { Refusal } from '../replies'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { firstOf } from '../salon/table'
import { day, minute } from '../salon/time'
import { hashPassword, isPassword, isStrongEnough, type HashedPassword } from './passwords'
import { refuseWrongCode } from './sms-codes'

const triesAllowed = 5
const lockTime = 10 * minute

export interface Employment {
  salon: Salon
  staff: Staff
}

/** Account with which a person signs in by mobile number. The person can be employed by several merchants. */
export interface Account {
  id: Id
  mobile: string
  /** All employments, including those that have ended. `currentPosts` returns only those that haven't. */
  posts: [Employment, ...Employment[]]
  password?: HashedPassword
  failedTries: number
  lockedUntil: EpochMs
  smsCode?: { digits: string; until: EpochMs }
  /** How many SMS codes were sent on `day`, and how many wrong codes were typed. */
  smsUse?: { day: EpochMs; sent: number; wrong: number }
}

export const currentPosts = ({ posts }: Account) => posts.filter(({ staff }) => staff.status === 'NORMAL')

export type Accounts = Awaited<ReturnType<typeof openAccounts>>

/** Creates an account for each mobile number of an employee. Returns functions that find accounts and check passwords. */
export async function openAccounts(salons: Iterable<Salon>) {
  const byMobile = new Map<string, Account>()
  for (const salon of salons) {
    for (const staff of salon.staff.values()) {
      const { mobile } = staff
      const post = { salon, staff }
      const account = byMobile.get(mobile)
      if (account) account.posts.push(post)
      else byMobile.set(mobile, { id: 7001 + byMobile.size, mobile, posts: [post], failedTries: 0, lockedUntil: 0 })
    }
  }
  await Promise.all(
    demoPeople.map(async ({ mobile, password }) => {
      byMobile.get(mobile)!.password = await hashPassword(password)
    }),
  )
  const locked = byMobile.get(lockedOut)!
  locked.password = byMobile.get(firstOf(demoPeople).mobile)!.password
  locked.lockedUntil = Date.now() + day

  function find(mobile: unknown): Account {
    const account = byMobile.get(String(mobile))
    if (!account) throw new Refusal('ACCOUNT_NOT_FOUND', '账号不存在')
    return account
  }

  function findEmployed(mobile: unknown): Account {
    const account = find(mobile)
    if (!currentPosts(account).length) throw new Refusal('ACCOUNT_NOT_FOUND', '账号不存在')
    return account
  }

  function refuseWhileLocked(account: Account) {
    const left = account.lockedUntil - Date.now()
    if (left <= 0) return
    throw new Refusal('ACCOUNT_LOCKED_COUNTING', '账户已锁定', { content: { unlockLeftSecond: Math.ceil(left / 1000) } })
  }

  return {
    find,
    findEmployed,
    all: () => [...byMobile.values()],

    /**
     * Refuses the request if the password is wrong or the account is locked. The fifth wrong password in a row locks the account for ten
     * minutes.
     */
    async checkPassword(account: Account, typed: unknown) {
      refuseWhileLocked(account)
      if (!account.password) throw new Refusal('ACCOUNT_PASSWORD_EMPTY', '该账号还没有设置密码')
      // Tries are counted before the comparison, so that simultaneous guesses count, too.
      const tries = ++account.failedTries
      if (tries <= triesAllowed && (await isPassword(String(typed), account.password))) {
        account.failedTries = 0
        return
      }
      if (tries >= triesAllowed) {
        account.failedTries = 0
        account.lockedUntil = Date.now() + lockTime
        refuseWhileLocked(account)
      }
      throw new Refusal('ACCOUNT_PASSWORD_ERROR', `密码错误，再错${triesAllowed - tries}次账户将被锁定`)
    },

    /** Sets a new password and unlocks the account. The caller ends the account's sessions. */
    async resetPassword(account: Account, typedCode: unknown, password: string) {
      refuseWrongCode(account, typedCode)
      if (!isStrongEnough(password)) throw new Refusal('INVALID_PARAMS', '密码过于简单')
      account.smsCode = undefined
      account.password = await hashPassword(password)
      account.failedTries = account.lockedUntil = 0
    },
  }
}

export function listPosts(account: Account): AccountMerchant[] {
  const posts = currentPosts(account)
  const salons = [...new Set(posts.map(post => post.salon))]
  return salons.map(salon => ({
    merchantId: salon.id,
    merchantName: salon.name,
    users: posts
      .filter(post => post.salon === salon)
      .map(({ staff }) => ({
        userId: staff.id,
        userName: staff.name,
        shopId: staff.shopId,
        shopName: shopName(salon, staff.shopId),
        userLevels: staff.levels,
      })),
  }))
}

export const shopName = (salon: Salon, shopId: Id | undefined) => salon.shops.find(shop => shop.id === shopId)?.name
