import type { MallItem } from '@/core/records/items'
import { day, midnight } from '../salon/time'
import { goods } from './catalogue'

const special: Record<string, Partial<MallItem>> = {
  mask: { marketingType: 'GROUP_BUYING' },
  'eye-cream': { isOnSale: 'N' },
  lotion: { saleEndTime: midnight(Date.now(), -1) - day },
}

export const mallItems: MallItem[] = ['mask', 'serum', 'cleanser', 'sunscreen', 'eye-cream', 'lotion'].map((picture, index) => {
  const { id, name, price } = goods[index]!
  return {
    id,
    name,
    images: [`site/mall/${picture}.svg`],
    price: Math.round((price * 0.85) / 100) * 100,
    originalPrice: price,
    isOnSale: 'Y',
    ...special[picture],
  }
})
