import type { Customer } from '@/core/records/customer'
import { metadata } from '@/core/services'

/** What a log's pictures are called once they are saved on the phone: by its template, the customer's shop and her name. */
export function pictureName(template: string | undefined, { shopId, name }: Pick<Customer, 'shopId' | 'name'>) {
  const shop = metadata.metadata.shop?.find(({ id }) => id === shopId)
  return [template, shop?.name, name].filter(Boolean).join('-')
}
