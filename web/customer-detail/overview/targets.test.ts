import { expect, test } from 'vitest'
import type { CustomerTarget } from '@/core/records/kpi'
import type { StaffUser } from '@/core/records/staff'
import { groupTargets } from './targets'

const staff = [{ id: 7, name: '沈雯', levels: [{ positionNo: 'FIRST' }] }] as StaffUser[]

test.each<[Partial<CustomerTarget>, string[]]>([
  [{ kpi: 30, perf: 2000 } as never, ['现金 沈雯 66.66']],
  [{ kpi: 30, perf: 3000 } as never, ['现金 沈雯 100']],
  [{ kpi: 30, perf: 3001 } as never, ['现金 沈雯 100.03 reached']],
  [{ kpi: 0, perf: 3000, consumeKpi: 10 } as never, ['消耗 沈雯 0']],
  [{ kpi: 30, positionNo: 'SECOND' } as never, ['现金  0']],
])('%j', (row, shown) => {
  const groups = groupTargets([{ userId: 7, positionNo: 'FIRST', ...row }], staff)
  expect(
    groups.flatMap(({ name, targets }) =>
      targets.map(({ staff, percent, isReached }) => `${name} ${staff} ${percent}${isReached ? ' reached' : ''}`),
    ),
  ).toEqual(shown)
})
