import type { Models } from '@/core/metadata/models'
import { useModel } from '@/core/metadata/use-model'
import type { CustomerCard, Discount, DiscountRule, TypeDiscount } from '@/core/records/assets'
import type { Item, PropertyType } from '@/core/records/items'
import type { YesNo } from '@/core/wire'

export function findDiscountRule(
  { shopId, cardTypeId, id }: CustomerCard,
  rules = useModel('propertyDiscountRule').value,
  schemes = useModel('propertyDiscountRuleScheme').value,
) {
  const scheme = schemes.find(({ shopIdList }) => shopIdList?.some(id => id === shopId))
  const entry = scheme?.ruleList?.find(each => each.cardTypeId === (cardTypeId ?? id))
  return entry && rules.find(rule => rule.id === entry.discountRuleId && rule.propertys)
}

/** Returns the discounts that are stored with a card, such as "项目9折，卖品不打折". They only apply if the card has no discount rule. */
export function describeOwnDiscounts({ serviceDiscount, goodsDiscount }: CustomerCard) {
  const text = (name: string, percent?: number) => percent && `${name}${percent >= 100 ? '不打折' : `${percent / 10}折`}`
  return [text('项目', serviceDiscount), text('卖品', goodsDiscount)].filter(Boolean).join('，')
}

export interface DiscountLine {
  name: string
  discount: string
}

export interface DiscountSection {
  name: string
  /** Discount on everything in this section, such as "9折". */
  general?: string
  /** Discounts on single items, grouped by type. Packages have no types. */
  groups: { heading?: DiscountLine; lines: DiscountLine[] }[]
}

const discountText = ({ type, value }: Discount) => (value == null ? '' : `${value / 100}${type === 'DISCOUNT' ? '折' : '元'}`)
const nameIn = (records: { no: string; name: string }[] = [], no: string) => records.find(each => each.no === no)?.name ?? ''

export function toDiscountSections(
  { propertys: rule = {} }: DiscountRule,
  { service, goods, pack, propertyType }: Models,
): DiscountSection[] {
  const generalDiscount = (isGeneral?: YesNo, discount?: number) => (isGeneral === 'Y' && discount ? `${discount / 100}折` : undefined)
  const toDiscountGroups = (discounts: TypeDiscount[] | null | undefined, type: PropertyType['type'], items?: Item[]) =>
    discounts?.map(each => ({
      heading: {
        name: nameIn(
          propertyType?.filter(other => other.type === type),
          each.typeNo,
        ),
        discount: each.value ? discountText(each) : '',
      },
      lines: each.items?.map(item => ({ name: nameIn(items, item.propertyNo), discount: discountText(item) })) ?? [],
    }))
  const packs = rule.packs?.map(each => ({ name: nameIn(pack, each.propertyNo), discount: discountText(each) }))

  const sections = [
    {
      name: '项目',
      general: generalDiscount(rule.serviceIsGeneralDiscount, rule.serviceDiscount),
      groups: rule.isItem === 'Y' && toDiscountGroups(rule.service, 'SERVICE', service),
      isThere: rule.serviceIsGeneralDiscount === 'Y' || rule.isItem === 'Y',
    },
    {
      name: '套餐',
      general: generalDiscount(rule.packIsGeneralDiscount, rule.packDiscount),
      groups: rule.isPack === 'Y' && packs?.length && [{ lines: packs }],
      isThere: rule.packIsGeneralDiscount === 'Y' || rule.isPack === 'Y',
    },
    {
      name: '卖品',
      general: generalDiscount(rule.goodsIsGeneralDiscount, rule.goodsDiscount),
      groups: rule.isGoods === 'Y' && toDiscountGroups(rule.goods, 'GOODS', goods),
      isThere: rule.goodsIsGeneralDiscount === 'Y' || rule.isGoods === 'Y',
    },
  ]
  return sections.filter(({ isThere }) => isThere).map(({ name, general, groups }) => ({ name, general, groups: groups || [] }))
}

export const firstFilledSection = (sections: DiscountSection[]) =>
  Math.max(
    0,
    sections.findIndex(({ general, groups }) => general || groups.length),
  )
