import { shopName } from '@/core/metadata/shop-name'
import type { Customer } from '@/core/records/customer'

export const pictureName = (template: string | undefined, { shopId, name }: Pick<Customer, 'shopId' | 'name'>) =>
  [template, shopName(shopId), name].filter(Boolean).join('-')
