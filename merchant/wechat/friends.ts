import type { WechatContact } from '@/core/records/wechat'
import type { Id } from '@/core/wire'
import { makeName } from '../demo/names'
import { createRandom } from '../demo/random'
import type { Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

export interface Friend extends Omit<WechatContact, 'customer'> {
  customerId: Id | null
  /**
   * Set if messages to the contact fail: "never" if the contact has removed the shop's account, "late" if only the first attempt fails.
   */
  receives?: 'never' | 'late'
}

/** Mobile number of the customer whose WeChat chat and moments contain every kind of content. */
export const showcaseMobile = '13900000011'

const nicknames = ['晴天', '小鹿乱撞', 'Momo', '一颗柠檬', '秋水', 'Cici~', '慢慢来', '南风知我意', '橙子🍊', '阿茶']
const unknownFriends = 8

function pickNickname({ id, name, gender }: Customer) {
  if (id % 3 === 0) return nicknames[id % nicknames.length]
  return id % 3 === 1 ? name[0] + (gender === 'M' ? '先生' : '小姐') : name
}

/**
 * Creates the contacts of all WeChat accounts: customers who use WeChat, and people who aren't linked to a customer. Some customers are
 * contacts of both accounts of their shop.
 */
export function createFriends({ id: merchantId, customers, serviceAccounts }: Salon) {
  const friends = new Table<Friend>(firstId(merchantId))
  const random = createRandom(merchantId + 5)
  const known = customers.where(({ openid, isInvalid }) => !!openid && isInvalid !== 'Y')

  for (const [place, account] of [...serviceAccounts.values()].entries()) {
    const isFirst = serviceAccounts.where(({ shopId }) => shopId === account.shopId)[0] === account
    for (const customer of known) {
      if (customer.shopId !== account.shopId || !(isFirst || customer.id % 5 === 0 || customer.mobile === showcaseMobile)) continue
      friends.add({
        wechatId: `wxid_${customer.id}`,
        shopWechatId: account.id,
        shopId: account.shopId,
        nickName: customer.mobile === showcaseMobile ? '清扬婉兮' : pickNickname(customer),
        remark: customer.id % 4 === 0 ? `${customer.name}（${customer.gender === 'M' ? '先生' : '女士'}）` : '',
        smallHeadImgUrl: customer.avatar ?? '',
        customerId: customer.id,
      })
    }
    for (let index = 0; index < unknownFriends; index++) {
      const name = makeName(random, 'F')
      friends.add({
        wechatId: `wxid_${merchantId}_new_${place}_${index}`,
        shopWechatId: account.id,
        shopId: account.shopId,
        nickName: index % 2 ? nicknames[index] : name,
        remark: '',
        smallHeadImgUrl: index % 3 ? '' : `site/customers/${(index % 6) + 1}.png`,
        customerId: null,
        ...(index === 1 && { receives: 'never' as const, nickName: '小雨' }),
        ...(index === 2 && { receives: 'late' as const, nickName: '阿青' }),
      })
    }
  }
  return friends
}

/**
 * Links a WeChat user to a customer, in all accounts of the shop that have the user as a contact. Replaces the user's earlier link in this
 * shop. Ends all other links of the customer, also in other shops, because a customer has only one WeChat id.
 */
export function linkCustomer(friends: Table<Friend>, { wechatId, shopId }: Friend, { id }: Customer) {
  for (const each of friends.values()) {
    if (each.wechatId === wechatId && each.shopId === shopId) each.customerId = id
    else if (each.customerId === id) each.customerId = null
  }
}

/** Ends the link between a WeChat user and a customer, in all accounts of the shop. */
export function unlinkCustomer(friends: Table<Friend>, { wechatId, shopId }: Friend) {
  for (const each of friends.values()) if (each.wechatId === wechatId && each.shopId === shopId) each.customerId = null
}
