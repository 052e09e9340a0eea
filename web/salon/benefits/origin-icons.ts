import type { IconName } from '@/kit/icon/icon-names'

export const originIcons: Partial<Record<string, IconName>> = {
  TRIAL: 'perfume',
  BONUS: 'gift',
  GOODS_BONUS: 'gift',
}
