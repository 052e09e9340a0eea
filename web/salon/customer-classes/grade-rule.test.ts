import { describe, expect, it } from 'vitest'
import type { MetadataStore } from '@/core/metadata/store'
import { provideServices } from '@/core/services'
import { describeGradeRule } from './grade-rule'

describe('a grade rule', () => {
  provideServices({
    metadata: {
      getOrReject: async () => ({
        service: [
          { id: 1, no: 'S1', name: '补水' },
          { id: 2, no: 'S2', name: '美白' },
        ],
      }),
    } as unknown as MetadataStore,
  })
  const cash = { type: 'cash', months: 3, min: 100, max: 50000 }
  const member = (rule: object) => ({ type: 'DEFAULT', code: 'MEMBER', rulesList: [rule] })

  it.each([
    [undefined, '--'],
    [{ type: 'AUTO', rulesList: [cash, { type: 'lastServiceTime', days: 9 }] }, '过去3月内现金消费在 1 ~ 500 元区间、上次到店时间在9天'],
    [{ type: 'AUTO', rulesList: null, rules: { remark: '手工' } }, '手工'],
    [
      { type: 'DEFAULT', code: 'DANGER', rulesList: [{ ltBalance: 10000, ltTimes: 3 }] },
      '是指会员卡的余额低于100元，而且项目总次数低于3次的会员',
    ],
    [member({ ruleType: 'MANUAL', cashAmount: 50000 }), '累计消费满500元即可成为会员'],
    [
      member({ ruleType: 'MANUAL', itemNos: ['S1', 'S2'], packageNos: null, oneBillAmount: 100, cashAmount: 200 }),
      '购买指定项目（补水、美白），单笔水单消费满1元或者累计消费满2元即可成为会员',
    ],
    [member({}), '潜在客或者体验客通过购买正式项目、卖品（非赠送）或者开卡后即成为会员'],
  ])('%j', async (rule, text) => expect(await describeGradeRule(rule)).toBe(text))
})
