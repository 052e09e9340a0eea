import type { WechatContact } from '@/core/records/wechat'
import type { Id } from '@/core/wire'
import { makeName } from '../demo/names'
import { createRandom } from '../demo/random'
import type { Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

/** Somebody whom a service account has as a friend. */
export interface Friend extends Omit<WechatContact, 'customer'> {
  customerId: Id | null
  /** How messages fare: she has removed the account, or her phone takes them at the second try only. */
  hears?: 'never' | 'late'
}

/** The customer through whom to see everything: she has no WeChat in her file but this one. */
export const showcase = '13900000011'

const nicknames = ['晴天', '小鹿乱撞', 'Momo', '一颗柠檬', '秋水', 'Cici~', '慢慢来', '南风知我意', '橙子🍊', '阿茶']
const unknownFriends = 8

function nickOf({ id, name }: Customer) {
  if (id % 3 === 0) return nicknames[id % nicknames.length]
  return id % 3 === 1 ? `${name[0]}小姐` : name
}

/**
 * The friends of all accounts: the customers of whose WeChat the salon knows, with one of their shop's accounts or with all
 * of them, and some whom nobody has recognised yet.
 */
export function createFriends({ id: merchantId, customers, serviceAccounts }: Salon) {
  const friends = new Table<Friend>(firstId(merchantId))
  const random = createRandom(merchantId + 5)
  for (const customer of customers.values()) if (customer.mobile === showcase) customer.userWxId = `wxid_${merchantId}_qingyang`
  const known = customers.where(({ userWxId, isInvalid }) => !!userWxId && isInvalid !== 'Y')

  for (const [place, account] of [...serviceAccounts.values()].entries()) {
    const isFirst = serviceAccounts.where(({ shopId }) => shopId === account.shopId)[0] === account
    for (const customer of known) {
      if (customer.shopId !== account.shopId || !(isFirst || customer.id % 5 === 0 || customer.mobile === showcase)) continue
      friends.add({
        wechatId: customer.userWxId!,
        shopWechatId: account.id,
        shopId: account.shopId,
        nickName: customer.mobile === showcase ? '清扬婉兮' : nickOf(customer),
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
        smallHeadImgUrl: index % 3 ? '' : `site/customers/${index % 6 + 1}.png`,
        customerId: null,
        ...(index === 1 && { hears: 'never' as const, nickName: '已取消关注' }),
        ...(index === 2 && { hears: 'late' as const, nickName: '信号不好的阿青' }),
      })
    }
  }
  return friends
}

/** Links a contact to a customer. Within an account a customer is one contact, and a contact one customer. */
export function bind(friends: Table<Friend>, friend: Friend, customer: Customer) {
  for (const each of friends.where(({ shopWechatId, customerId }) => shopWechatId === friend.shopWechatId && customerId === customer.id)) {
    each.customerId = null
  }
  friend.customerId = customer.id
  customer.userWxId = friend.wechatId
}

export function unbind(friends: Table<Friend>, friend: Friend, customer?: Customer) {
  friend.customerId = null
  if (!customer) return
  customer.userWxId = friends.where(({ customerId }) => customerId === customer.id)[0]?.wechatId
}
