import type { MallItem } from '@/core/records/items'
import { day, midnight } from '../time'
import { goods } from './catalogue'

/** What differs from an ordinary product: bought together, no longer sold, and sold until two days ago. */
const special: Record<string, Partial<MallItem>> = {
  mask: { marketingType: 'GROUP_BUYING' },
  'eye-cream': { isOnSale: 'N' },
  lotion: { saleEndTime: midnight(Date.now(), -1) - day },
}

/** The products of the online mall, with the names of their pictures. */
export const mallItems: MallItem[] = ['mask', 'serum', 'cleanser', 'sunscreen', 'eye-cream', 'lotion'].map((picture, index) => {
  const { id, name, price } = goods[index]
  return { id, name, images: [`site/mall/${picture}.svg`], price: price * 0.85, originalPrice: price, isOnSale: 'Y', ...special[picture] }
})
