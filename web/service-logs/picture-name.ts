import { shopName } from '@/core/metadata/shop-name'
import type { Customer } from '@/core/records/customer'

/** The file name for saved pictures of a log: template, shop and customer, such as "面部护理日志-徐汇店-顾清扬". */
export const pictureName = (template: string | undefined, { shopId, name }: Pick<Customer, 'shopId' | 'name'>) =>
  [template, shopName(shopId), name].filter(Boolean).join('-')
