import { expect, test } from 'vitest'
import type { PlanStatus } from '../../records/phase-plan'
import { describeState } from './plan-states'

const now = new Date(2026, 0, 1).getTime()
test.each<[PlanStatus, number, number, string, boolean]>([
  ['SUBMIT', 2026, 1, '待审批', true],
  ['SUBMIT', 2026, 2, '待审批', true],
  ['SUBMIT', 2025, 12, '已失效', false],
  ['FINALIZE', 2025, 12, '已通过', false],
  ['REFUSE17', 2026, 1, '已拒绝', false],
  ['CANCEL17', 2025, 12, '已撤销', false],
  ['DELETED', 2026, 1, '已删除', false],
])('%s of %i-%i is %s', (status, year, month, name, isWaiting) => {
  expect(describeState({ status, year, month }, now)).toMatchObject({ name, isWaiting })
})
