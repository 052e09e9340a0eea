import { formatTime } from '@/core/format/dates'
import type { CouponRule } from '@/core/records/coupon'
import type { EpochMs, Fen, Id, YesNo } from '@/core/wire'

interface RightItem {
  name?: string
  shortName?: string
}

interface ServiceRight {
  property?: RightItem[] | null
  times?: number
  isUnLimitTimes?: YesNo
  createTs?: EpochMs
  invalidTime?: EpochMs
}

/** What a customer may still use and is about to lose, as the server lists it. */
export interface ExpiringRights {
  /** When all of them end, where that is one day. */
  rightsInvalidTime?: EpochMs
  propertys?: ServiceRight[] | null
  packages?: { packageName?: string; createTs?: EpochMs; services?: ServiceRight[] | null }[] | null
  card?: { cardTypeId?: Id; balance?: Fen; bonus?: Fen; createTs?: EpochMs; invalidTime?: EpochMs }[] | null
  coupons?: (Partial<CouponRule> & {
    couponName?: string
    createTs?: EpochMs
    invalidTime?: EpochMs
    invalidEndTime?: EpochMs
    couponRule?: CouponRule | null
  })[] | null
  mallOrders?: { mallItemName?: string; images?: string[]; createTs?: EpochMs; writeoff?: { expireDate?: EpochMs } }[] | null
}

export interface Right {
  kind: keyof typeof kinds
  /** Several for a course of several services. */
  names: string[]
  obtained?: EpochMs
  expires?: EpochMs
  /** How often it can still be used, or what is left of a package. */
  left?: string
  balance?: Fen
  bonus?: Fen
  coupon?: CouponRule
  picture?: string
}

/** The kinds of rights in the order in which they are told, and what follows their names. */
export const kinds = {
  propertys: { title: '项目', suffix: '项目' },
  packages: { title: '套餐', suffix: '套餐' },
  card: { title: '会员卡', suffix: '会员卡' },
  coupons: { title: '优惠券', suffix: '优惠券' },
  mallOrders: { title: '未核销的商城订单', suffix: '(未核销)' },
}

const namesOf = (items?: RightItem[] | null) => (items ?? []).map(({ name, shortName }) => name || shortName || '').filter(Boolean)
const timesOf = ({ isUnLimitTimes, times }: ServiceRight) => (isUnLimitTimes === 'Y' ? '不限次' : String(times ?? 1))

function serviceOf(service: ServiceRight) {
  const names = namesOf(service.property)
  return names.length > 1 ? `${names[0]}...等${names.length}个项目x${timesOf(service)}` : `${names[0] ?? ''}x${timesOf(service)}`
}

/** All rights, kind after kind. */
export function listRights(rights: ExpiringRights, cardTypes: readonly { id: Id; name: string }[] = []): Right[] {
  const { propertys, packages, card, coupons, mallOrders, rightsInvalidTime } = rights
  const found: Right[] = [
    ...(propertys ?? []).map((right): Right => ({
      kind: 'propertys', names: namesOf(right.property), left: timesOf(right), obtained: right.createTs, expires: right.invalidTime,
    })),
    ...(packages ?? []).map(({ packageName = '', services, createTs }): Right => ({
      kind: 'packages',
      names: [packageName],
      left: (services ?? []).map(serviceOf).join('，'),
      obtained: createTs,
      expires: services?.[0]?.invalidTime,
    })),
    ...(card ?? []).map(({ cardTypeId, balance, bonus, createTs, invalidTime }): Right => ({
      kind: 'card',
      names: [cardTypes.find(({ id }) => id === cardTypeId)?.name ?? ''],
      balance,
      bonus,
      obtained: createTs,
      expires: invalidTime,
    })),
    ...(coupons ?? []).map(({ couponName = '', createTs, invalidEndTime, invalidTime, couponRule, ...own }): Right => ({
      kind: 'coupons',
      names: [couponName],
      coupon: { ...own, ...couponRule } as CouponRule,
      // Of a random one her own amount has been drawn.
      balance: own.amount ?? couponRule?.amount,
      obtained: createTs,
      expires: invalidEndTime ?? invalidTime,
    })),
    ...(mallOrders ?? []).map(({ mallItemName = '', images, createTs, writeoff }): Right => ({
      kind: 'mallOrders', names: [mallItemName], picture: images?.[0], obtained: createTs, expires: writeoff?.expireDate,
    })),
  ]
  return found.map(right => ({ ...right, expires: rightsInvalidTime ?? right.expires }))
}

/** The first three rights by name, how many there are, and the day on which the first one ends. */
export function summarizeRights(rights: ExpiringRights, cardTypes?: readonly { id: Id; name: string }[]) {
  const all = listRights(rights, cardTypes)
  const named = all.filter(({ names }) => names.length).slice(0, 3)
  const names = named.map(({ kind, names }) => `${names.join('、')}${kinds[kind].suffix}`).join('，')
  return {
    names: all.length > 3 ? `${names}等${all.length}项权益` : names,
    expires: all[0]?.expires,
    expiresOn: formatTime(all[0]?.expires),
  }
}
