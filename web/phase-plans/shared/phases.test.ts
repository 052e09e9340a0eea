/*
 * Checks that choosing all phases or none gives no filter, and that replacing phases leaves a
 * customer's other tags alone.
 */
import { expect, test } from 'vitest'
import { getChosenKeys } from '@/kit/tag-tree/tag-tree'
import { phaseFilter, phaseTree, replacePhases } from './phases'

test('all phases and none don’t filter', () => {
  expect(phaseFilter(getChosenKeys(phaseTree()))).toEqual({ codes: undefined, label: '全部' })
  expect(phaseFilter([], '全部标签')).toEqual({ codes: undefined, label: '全部标签' })
  // Chosen as 铺垫期 then 销售期, they come back in the picker's order, so 销售期 is first in both codes
  // and label.
  expect(phaseFilter(['VI-PTQ', 'VI-XSQ'])).toEqual({ codes: 'VI-XSQ,VI-PTQ', label: '销售期、铺垫期' })
})

test('choosing phases keeps a customer’s other tags', () => {
  const quiet = { code: 'QUIET', name: '喜欢安静' }
  const tags = [quiet, { code: 'VI-PTQ', name: '铺垫期' }]
  expect(replacePhases(tags, ['VI-WTQ'])).toEqual([quiet, { code: 'VI-WTQ', name: '问题期' }])
  expect(replacePhases(tags, [])).toEqual([quiet])
})
