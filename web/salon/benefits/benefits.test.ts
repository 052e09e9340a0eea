import { expect, test } from 'vitest'
import { provideServices } from '@/core/services'
import { firstBenefit, type Benefits } from './benefits'

provideServices({ metadata: { read: () => [{ id: 3, name: '金卡' }] } as never })
const course = { property: [{ shortName: '补水' }, { name: '美白护理' }], times: 5 }

test.each<[Benefits, string]>([
  [{ propertys: [course] }, '补水,美...x5'],
  [{ propertys: [{ property: [{ name: '补水' }], isUnLimitTimes: 'Y' }] }, '补水x不限'],
  [{ propertys: [course, course], coupons: [{ couponName: 'a' }] }, '补水,美...等 3项权益'],
  [{ propertys: null, packages: null, card: [{ cardTypeId: 3 }], coupons: [] }, '金卡'],
  [{}, ''],
])('%j', (benefits, text) => expect(firstBenefit(benefits).text).toBe(text))
