import type { IconName } from '@/kit/icon/glyphs'

/** Icons of services and products that a customer got as a trial or as a gift, by the type of the item. */
export const originIcons: Partial<Record<string, IconName>> = {
  TRIAL: 'qyr-weworktiyan2',
  BONUS: 'qyr-weworkzengsong2',
  GOODS_BONUS: 'qyr-weworkzengsong2',
}
