import type { CustomerSearch, SavedSearch } from '@/core/records/customer-lists'
import { cardTypes } from './catalogue'

const rows: [name: string, search: CustomerSearch, isMobileEnable: SavedSearch['isMobileEnable']][] = [
  ['60天未到店的会员', { stageCodes: ['MEMBER', 'DANGER'], absentDays: 60 }, 'Y'],
  ['30天内过生日的顾客', { birthdayWithin: 30 }, 'Y'],
  ['金卡与钻石卡顾客', { cardTypeIds: cardTypes.slice(1).map(({ id }) => id) }, 'Y'],
  ['无效客', { invalidCustomer: 'Y' }, 'Y'],
  ['半年未到店（电脑端）', { absentDays: 180 }, 'N'],
]

export const savedSearches = rows.map(([name, search, isMobileEnable], index): SavedSearch => ({
  id: index + 1,
  name,
  detail: JSON.stringify(search),
  isHistory: 'N',
  isMobileEnable,
}))
