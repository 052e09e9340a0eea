import { expect, test } from 'vitest'
import type { Models } from '@/core/metadata/models'
import type { CustomerCard, DiscountRule } from '@/core/records/assets'
import { firstFilledSection, describeOwnDiscounts, findDiscountRule, toDiscountSections } from './discounts'

const card = (more: Partial<CustomerCard> = {}) => ({ id: 1, shopId: 5, cardTypeId: 30, ...more }) as CustomerCard
const rules: DiscountRule[] = [{ id: 8 }, { id: 9, propertys: {} }]
const gold = { shopIdList: [4, 5], ruleList: [{ cardTypeId: 30, discountRuleId: 9 }] }

test.each<[string, CustomerCard, object[], number | undefined]>([
  ['by its type and shop', card(), [gold], 9],
  ['in no scheme', card({ shopId: 6 }), [gold], undefined],
  ['the first scheme for the shop decides alone', card(), [{ shopIdList: [5] }, gold], undefined],
  ['a rule that is gone', card(), [{ ...gold, ruleList: [{ cardTypeId: 30, discountRuleId: 7 }] }], undefined],
  ['a rule without discounts', card(), [{ ...gold, ruleList: [{ cardTypeId: 30, discountRuleId: 8 }] }], undefined],
])('a card’s rule: %s', (_, of, schemes, id) => expect(findDiscountRule(of, rules, schemes as never)?.id).toBe(id))

test.each<[Partial<CustomerCard>, string]>([
  [{ serviceDiscount: 100, goodsDiscount: 90 }, '项目不打折，卖品9折'],
  [{ serviceDiscount: 85 }, '项目8.5折'],
  [{}, ''],
])('%o reads "%s"', (discounts, text) => expect(describeOwnDiscounts(card(discounts))).toBe(text))

const models = {
  service: [{ no: 'S1', name: '光子嫩肤' }],
  pack: [{ no: 'P1', name: '补水套餐' }],
  propertyType: [
    { no: 'T1', type: 'GOODS', name: '面膜' },
    { no: 'T1', type: 'SERVICE', name: '面部' },
  ],
} as unknown as Models

test('a rule in sections', () => {
  const sections = toDiscountSections(
    {
      id: 1,
      propertys: {
        serviceIsGeneralDiscount: 'Y',
        serviceDiscount: 850,
        isItem: 'Y',
        service: [{ typeNo: 'T1', type: 'DISCOUNT', value: 0, items: [{ propertyNo: 'S1', type: 'AMOUNT', value: 19800 }] }],
        isPack: 'N',
        packs: [{ propertyNo: 'P1' }],
      },
    },
    models,
  )
  expect(sections).toEqual([
    {
      name: '项目',
      general: '8.5折',
      groups: [{ heading: { name: '面部', discount: '' }, lines: [{ name: '光子嫩肤', discount: '198元' }] }],
    },
  ])
})

test('a rule opens at the first section that is not empty', () => {
  const sections = toDiscountSections(
    { id: 1, propertys: { isItem: 'Y', service: [], isPack: 'Y', packs: [{ propertyNo: 'P1' }] } },
    models,
  )
  expect([sections.map(({ name }) => name), firstFilledSection(sections)]).toEqual([['项目', '套餐'], 1])
  expect(sections[1]!.groups).toEqual([{ lines: [{ name: '补水套餐', discount: '' }] }])
})
