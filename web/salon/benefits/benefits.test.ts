import { expect, test } from 'vitest'
import { provideStandIns, readAlways } from '@/core/test-services'
import { summarizeFirstBenefit, type Benefits } from './benefits'

provideStandIns({ metadata: { read: readAlways([{ id: 3, name: '金卡' }]) } })
const course = { property: [{ shortName: '补水' }, { name: '美白护理' }], times: 5 }

test.each<[Benefits, string]>([
  [{ propertys: [course] }, '补水,美...x5'],
  [{ propertys: [{ property: [{ name: '补水' }], isUnLimitTimes: 'Y' }] }, '补水x不限'],
  [{ propertys: [course, course], coupons: [{ couponName: 'a' }] }, '补水,美...等 3项权益'],
  [{ propertys: [{ ...course, property: [{ name: '补水' }], times: 12 }], coupons: [{ couponName: 'a' }] }, '补水...等 2项权益'],
  [{ propertys: null, packages: null, card: [{ cardTypeId: 3 }], coupons: [] }, '金卡'],
  [{}, ''],
])('%j', (benefits, text) => expect(summarizeFirstBenefit(benefits).text).toBe(text))
