import type { IconName } from '@/kit/icon/icon-names'

/** Icons of services and products that a customer got as a trial or as a gift, by the type of the item. */
export const originIcons: Partial<Record<string, IconName>> = {
  TRIAL: 'perfume',
  BONUS: 'gift',
  GOODS_BONUS: 'gift',
}
