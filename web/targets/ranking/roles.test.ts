import { expect, test } from 'vitest'
import type { Position, PositionNo } from '@/core/records/staff'
import { rolesOfDepartments } from './roles'

const position = (name: string, no: PositionNo, more: Partial<Position> = {}): Position => ({ id: 1, no, name, departmentNo: 'A', ...more })
const positions = [
  position('美容师', 'SECOND'),
  position('顾问', 'FIRST'),
  position('老顾问', 'FIRST', { departmentNo: 'B', status: 'DELETED' }),
  position('店内顾问', 'FIRST', { shopId: 3 }),
]
const departments = [
  { no: 'A', name: '美容部' },
  { no: 'B', name: '养生部' },
  { no: 'A', name: '关闭', status: 'DELETED' },
]

test.each([
  ['the merchant', [], ['顾问', '美容师']],
  ['a shop', [3], ['店内顾问']],
])('the roles of %s, without deleted positions and departments', (_, shopIds, titles) => {
  expect(rolesOfDepartments(departments, positions, shopIds).map(({ name, roles }) => [name, roles.map(({ title }) => title)])).toEqual([
    ['美容部', titles],
  ])
})
