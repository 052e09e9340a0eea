import { expect, test } from 'vitest'
import type { MetadataScheme } from './models'
import { applySchemes, pickSchemeItems, type Scope } from './scope'

const models = {
  service: [
    { id: 1, no: 'A', name: '补水' },
    { id: 2, no: 'B', name: '拨筋' },
  ],
  cardType: [
    { id: 1, name: '次卡' },
    { id: 2, name: '年卡' },
  ],
  source: undefined,
} as never

const schemes: MetadataScheme[] = [
  { isDefault: 'Y', dataset: { service: ['B'], cardType: [2] } },
  { shopBinding: [5], dataset: { service: [] } },
  { shopBinding: [5, 6], dataset: { service: ['A', 1] } },
  { shopBinding: [5], departmentBinding: { 5: ['D1'] }, dataset: { service: ['B'], cardType: ['1'] } },
]

test.each<[string, Scope, string[], string[]]>([
  ['a shop gets the records of its schemes', { shops: [5] }, ['A'], ['年卡']],
  ['a department gets the records of its schemes, whose ids can be text', { shops: [], departments: { 5: ['D1'] } }, ['B'], ['次卡']],
  ['an empty list of shops gets all schemes except the default', { shops: [] }, ['A', 'B'], ['次卡']],
  ['a shop without a scheme gets the default', { shops: [9] }, ['B'], ['年卡']],
])('%s', (_, scope, services, cards) => {
  const scoped = applySchemes(schemes, models, scope)
  expect(pickSchemeItems('service', scoped).map(({ no }) => no)).toEqual(services)
  expect(pickSchemeItems('cardType', scoped).map(({ name }) => name)).toEqual(cards)
  expect(pickSchemeItems('service', scoped, true)).toHaveLength(2)
})

test('a scheme may allow no records, and an extra model is complete if no scheme restricts it', () => {
  const scoped = applySchemes(schemes.slice(0, 2), models, { shops: [5], extras: ['service', 'cardType'] })
  expect(scoped.service).toBeNull()
  expect(pickSchemeItems('service', scoped)).toEqual([])
  expect(pickSchemeItems('cardType', scoped)).toHaveLength(2)
  expect(pickSchemeItems('tag', undefined)).toEqual([])
})
