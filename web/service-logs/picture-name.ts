import { shopName } from '@/core/metadata/shop-name'
import type { Customer } from '@/core/records/customer'

/** What a log's pictures are called once they are saved on the phone: by its template, the customer's shop and her name. */
export const pictureName = (template: string | undefined, { shopId, name }: Pick<Customer, 'shopId' | 'name'>) =>
  [template, shopName(shopId), name].filter(Boolean).join('-')
