import type { AccountMerchant, LastLoginInfo, UserPickerEntry } from '../wire'

interface Role {
  key: string
  /** Head office, shop owner, or the position. */
  word: string
  entry: UserPickerEntry
}

const highestFirst = ['MERCHANT', 'SHOP', 'FIRST', 'SECOND']

const keyOf = ({ positionNo, shopId, userId }: Partial<UserPickerEntry>) =>
  positionNo ? `${positionNo}_${shopId}_${userId}` : shopId ? `SHOP_${shopId}_${userId}` : `MERCHANT_${userId}`

/** The roles an account may sign in as at a merchant: one for each position of a staff user, or one for her as a whole. */
export function rolesAt({ merchantId, merchantName, users = [] }: AccountMerchant): UserPickerEntry[] {
  return users.flatMap(user => {
    const whole = { ...user, merchantId, merchantName }
    if (!user.userLevels?.length) return whole
    return user.userLevels.map(({ name, no, departmentNo, positionNo }) =>
      ({ ...whole, levelName: name, levelNo: no, departmentNo, positionNo }))
  })
}

/** The last choice brought up to date: the same role where the account still has it, else the nearest one. */
export function chooseRole(entries: UserPickerEntry[], last: LastLoginInfo): LastLoginInfo {
  const roles: Role[] = entries.map(entry => ({
    key: keyOf(entry),
    word: entry.positionNo || (entry.shopId ? 'SHOP' : 'MERCHANT'),
    entry,
  }))
  const find = (key: string) => roles.filter(role => role.key === key).at(-1)?.entry
  const same = find(keyOf(last)) ?? find(`MERCHANT_${last.userId}`)
  if (same) return { ...last, ...same }

  const word = highestFirst.find(each => roles.some(role => role.word === each))
  const highest = roles.filter(role => !word || role.word === word).at(-1)?.entry
  return { ...(find(`SHOP_${last.shopId}_${last.userId}`) ?? highest) }
}
