import { shopName } from '@/core/metadata/shop-name'
import type { Customer } from '@/core/records/customer'

/** Returns the file name for pictures that are saved from a log: template, shop and customer, such as "面部护理日志-徐汇店-顾清扬". */
export const pictureName = (template: string | undefined, { shopId, name }: Pick<Customer, 'shopId' | 'name'>) =>
  [template, shopName(shopId), name].filter(Boolean).join('-')
