import { formatTime } from '@/core/format/dates'
import { useModel } from '@/core/metadata/use-model'
import type { CouponRule } from '@/core/records/coupon'
import type { EpochMs, Fen, Id, YesNo } from '@/core/wire'

interface NamedItem {
  name?: string
  shortName?: string
}

interface Course {
  property?: NamedItem[] | null
  times?: number | null
  isUnLimitTimes?: YesNo
  createTs?: EpochMs
  invalidTime?: EpochMs
}

/** Everything that a customer can still use: courses, packages, cards, coupons, and orders in the merchant's online shop ("mall"). */
export interface Benefits {
  /** When the benefits expire. Only set if this is the same day for all of them. */
  rightsInvalidTime?: EpochMs
  propertys?: Course[] | null
  packages?: { packageName?: string; createTs?: EpochMs; services?: Course[] | null }[] | null
  card?: { cardTypeId?: Id; balance?: Fen; bonus?: Fen; createTs?: EpochMs; invalidTime?: EpochMs }[] | null
  coupons?:
    | (Partial<CouponRule> & {
        couponName?: string
        createTs?: EpochMs
        invalidTime?: EpochMs
        invalidEndTime?: EpochMs
        couponRule?: CouponRule | null
      })[]
    | null
  mallOrders?: { mallItemName?: string; images?: string[]; createTs?: EpochMs; writeoff?: { expireDate?: EpochMs } | null }[] | null
}

/** Kinds of benefits, in the order in which they are shown. `suffix` follows the name of a benefit in sentences. */
export const benefitKinds = {
  propertys: { title: '项目', suffix: '项目' },
  packages: { title: '套餐', suffix: '套餐' },
  card: { title: '会员卡', suffix: '会员卡' },
  coupons: { title: '优惠券', suffix: '优惠券' },
  mallOrders: { title: '未核销的商城订单', suffix: '(未核销)' },
}

export interface Benefit {
  kind: keyof typeof benefitKinds
  /** Name of the benefit. A course can have several services, each with its name. */
  names: string[]
  obtained?: EpochMs
  expires?: EpochMs
  /** The remaining uses of a course, such as "5" or "不限次", or the remaining services of a package. */
  left?: string
  balance?: Fen
  bonus?: Fen
  coupon?: CouponRule
  picture?: string
}

const namesOf = (items?: NamedItem[] | null) => (items ?? []).map(({ name, shortName }) => name || shortName || '').filter(Boolean)
const timesOf = ({ isUnLimitTimes, times }: Course) => (isUnLimitTimes === 'Y' ? '不限次' : String(times ?? 1))

function packageServiceText(service: Course) {
  const names = namesOf(service.property)
  return names.length > 1 ? `${names[0]}...等${names.length}个项目x${timesOf(service)}` : `${names[0] ?? ''}x${timesOf(service)}`
}

const cardName = (cardTypeId?: Id) => useModel('cardType').value.find(({ id }) => id === cardTypeId)?.name ?? ''

/** Returns all benefits of a customer in a common format, in the order of `benefitKinds`. */
export function listBenefits({ propertys, packages, card, coupons, mallOrders, rightsInvalidTime }: Benefits): Benefit[] {
  const benefits: Benefit[] = [
    ...(propertys ?? []).map((course): Benefit => ({
      kind: 'propertys',
      names: namesOf(course.property),
      left: timesOf(course),
      obtained: course.createTs,
      expires: course.invalidTime,
    })),
    ...(packages ?? []).map(({ packageName = '', services, createTs }): Benefit => ({
      kind: 'packages',
      names: [packageName],
      left: (services ?? []).map(packageServiceText).join('，'),
      obtained: createTs,
      expires: services?.[0]?.invalidTime,
    })),
    ...(card ?? []).map(({ cardTypeId, balance, bonus, createTs, invalidTime }): Benefit => ({
      kind: 'card',
      names: [cardName(cardTypeId)],
      balance,
      bonus,
      obtained: createTs,
      expires: invalidTime,
    })),
    ...(coupons ?? []).map(({ couponName = '', createTs, invalidEndTime, invalidTime, couponRule, ...own }): Benefit => ({
      kind: 'coupons',
      names: [couponName],
      coupon: { ...own, ...couponRule } as CouponRule,
      // For a coupon with a random amount, the customer's own amount is used.
      balance: own.amount ?? couponRule?.amount,
      obtained: createTs,
      expires: invalidEndTime ?? invalidTime,
    })),
    ...(mallOrders ?? []).map(({ mallItemName = '', images, createTs, writeoff }): Benefit => ({
      kind: 'mallOrders',
      names: [mallItemName],
      picture: images?.[0],
      obtained: createTs,
      expires: writeoff?.expireDate,
    })),
  ]
  return benefits.map(benefit => ({ ...benefit, expires: rightsInvalidTime ?? benefit.expires }))
}

/**
 * Returns the names of up to three benefits as `text`, such as "补水护理项目，金卡会员卡，百元优惠券等5项权益", and when the first benefit expires. Other
 * benefits can expire earlier.
 */
export function summarizeBenefits(benefits: Benefits) {
  const all = listBenefits(benefits)
  const named = all.filter(({ names }) => names.length).slice(0, 3)
  const text = named.map(({ kind, names }) => `${names.join('、')}${benefitKinds[kind].suffix}`).join('，')
  return {
    text: all.length > 3 ? `${text}等${all.length}项权益` : text,
    expires: all[0]?.expires,
    expiryDate: formatTime(all[0]?.expires),
  }
}

/** Returns the names of all benefits, such as "补水护理项目*2+，美白、祛斑项目+，金卡会员卡". */
export function nameBenefits(benefits: Benefits) {
  const courses = (benefits.propertys ?? []).map(
    ({ property, times }) => `${namesOf(property).join('、')}${benefitKinds.propertys.suffix}${times ? `*${times}` : ''}+`,
  )
  const others = listBenefits({ ...benefits, propertys: [] }).map(
    ({ kind, names }) => `${names.join('、')}${kind === 'mallOrders' ? '未核销' : benefitKinds[kind].suffix}`,
  )
  return [...courses, ...others].join('，')
}

const listOrder = ['propertys', 'packages', 'mallOrders', 'card', 'coupons'] as const
const maxLength = 4

/** Describes a course, for example "补水x5", or "补水,美...x5" if its services have long names. */
function courseText({ property, isUnLimitTimes, times }: Course) {
  const names = (property ?? []).map(({ name, shortName }) => shortName || name || '').join(',')
  const shortened = names.length > maxLength ? `${names.slice(0, maxLength)}...` : names
  const count = isUnLimitTimes === 'Y' ? '不限' : times
  return names && (count === undefined || count === null ? shortened : `${shortened}x${count}`)
}

/** Returns a short `text` about the first benefit, such as "补水,美...x5" or "补水,美...等 3项权益", and when that benefit expires. */
export function summarizeFirstBenefit(benefits: Benefits) {
  const all = listBenefits(benefits)
  const kind = listOrder.find(each => all.some(benefit => benefit.kind === each))
  const first = all.find(benefit => benefit.kind === kind)
  const [course] = benefits.propertys ?? []
  const text = course ? courseText(course) : (first?.names[0] ?? '')
  // Leaves out a count that doesn't fit, because "补水x12" cut to "补水x1" would be wrong.
  const shortened = text.slice(0, maxLength).replace(text.length > maxLength ? /x[\d不]*$/ : '', '')
  return {
    text: all.length > 1 ? `${shortened}...等 ${all.length}项权益` : text,
    expires: first?.expires,
  }
}
