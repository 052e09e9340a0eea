import type { Gift } from '../records/invitation'

const firstTwoNames = (property: { name: string }[]) =>
  property
    .slice(0, 2)
    .map(({ name }) => name)
    .join('、')

/** Lists the contents of a gift, such as "深层补水护理 x1、随机红包 x2、银卡体验卡". */
export function describeContents({ services = [], coupons = [], cards = [] }: Gift) {
  return [
    ...services.map(({ property, times }) => `${firstTwoNames(property)}${property.length > 2 ? '等' : ''} x${times}`),
    ...coupons.map(({ coupon, num }) => `${coupon.name} x${num}`),
    ...cards.map(({ name }) => name),
  ].join('、')
}

/** Lists the contents of a gift by kind, such as "项目：深层补水护理 x1；优惠券：随机红包". */
export function describeByKind({ services = [], coupons = [], cards = [] }: Gift) {
  const kinds: [kind: string, contents: string[]][] = [
    ['项目', services.map(({ property, times }) => `${firstTwoNames(property)} x${times}`)],
    ['优惠券', coupons.map(({ coupon }) => coupon.name)],
    ['会员卡', cards.map(({ name }) => name)],
  ]
  return kinds
    .filter(([, contents]) => contents.length)
    .map(([kind, contents]) => `${kind}：${contents.join('、')}`)
    .join('；')
}
