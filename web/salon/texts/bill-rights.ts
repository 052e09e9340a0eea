import type { EpochMs, Id, YesNo } from '@/core/wire'

/** The server leaves out what there is none of, or sends null. */
type Some<Item> = Item[] | null

/** The rights a bill granted to a customer, or those she has left. */
export interface BillRights {
  propertys?: Some<PropertyRight>
  packages?: Some<{ packageName?: string; services?: Some<{ invalidTime?: EpochMs }> }>
  mallOrders?: Some<{ mallItemName?: string; writeoff?: { expireDate?: EpochMs } | null }>
  card?: Some<{ cardTypeId?: Id; invalidTime?: EpochMs }>
  coupons?: Some<{ couponName?: string; invalidEndTime?: EpochMs }>
  /** The expiry of the bill's packages, where it has one for all. */
  invalidEndTime?: EpochMs
}

/** So many times of one or several service items. */
export interface PropertyRight {
  property?: Some<{ name?: string; shortName?: string }>
  times?: number | null
  isUnLimitTimes?: YesNo
  invalidTime?: EpochMs
}

interface RightsMetadata {
  cardType?: { id: Id; name: string }[]
}

function propertyName({ property, isUnLimitTimes, times }: PropertyRight, maximum: number) {
  if (!property?.length) return ''
  const names = property.map(item => item.shortName || item.name || '').join(',')
  const short = names.length > maximum ? `${names.slice(0, maximum)}...` : names
  return `${short}x${isUnLimitTimes === 'Y' ? '不限' : (times ?? 0)}`
}

interface Right {
  name?: string
  expiry?: EpochMs
}

function firstRight(bill: BillRights, { cardType }: RightsMetadata, maximum: number): Right {
  const [property] = bill.propertys ?? []
  if (property) return { name: propertyName(property, maximum), expiry: property.invalidTime }
  const [pack] = bill.packages ?? []
  if (pack) return { name: pack.packageName, expiry: bill.invalidEndTime || pack.services?.[0]?.invalidTime }
  const [order] = bill.mallOrders ?? []
  if (order) return { name: order.mallItemName, expiry: order.writeoff?.expireDate }
  const [card] = bill.card ?? []
  if (card) return { name: cardType?.find(type => type.id === card.cardTypeId)?.name, expiry: card.invalidTime }
  const [coupon] = bill.coupons ?? []
  return { name: coupon?.couponName, expiry: coupon?.invalidEndTime }
}

/**
 * The first right of a bill by name, cut to a maximum, with the number of rights when there are several; in mode "time"
 * when it expires, which is empty for a right that doesn't.
 */
export function summarizeBillRights(bill: BillRights, metadata: RightsMetadata, mode: 'time'): EpochMs | ''
export function summarizeBillRights(bill: BillRights, metadata: RightsMetadata, mode?: 'name', maximum?: number): string
export function summarizeBillRights(bill: BillRights, metadata: RightsMetadata, mode = 'name', maximum = Infinity) {
  const { name = '', expiry = '' } = firstRight(bill, metadata, maximum)
  if (mode === 'time') return expiry
  const { propertys, packages, mallOrders, card, coupons } = bill
  const count = [propertys, packages, mallOrders, card, coupons].flatMap((rights: Some<unknown> = []) => rights ?? []).length
  return count > 1 ? `${name.slice(0, 4)}...等 ${count}项权益` : name
}
