import { expect, test } from 'vitest'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import { staffFigures } from './staff-figures'

const employee = (no: string, positions: string, groups: Partial<StaffUser>, more: Partial<StaffUser> = {}): StaffUser => ({
  id: Number(no),
  no,
  name: no,
  shopId: 11,
  departmentNo: 'FACE',
  status: 'NORMAL',
  levels: positions
    .split(' ')
    .filter(Boolean)
    .map(positionNo => ({ positionNo, no: '', name: '', departmentNo: 'FACE' })) as StaffUser['levels'],
  ...groups,
  ...more,
})
const staff = [
  employee('201', 'SECOND', { groupSubNo: '10' }),
  employee('202', 'SECOND', { groupNo: '9' }),
  employee('203', 'SECOND', {}, { departmentNo: 'BODY' }),
  employee('101', 'FIRST', { groupNo: '10' }),
  employee('102', 'FIRST SECOND', { groupNo: '9', groupSubNo: '9' }),
  employee('001', '', {}),
  employee('204', 'SECOND', {}, { status: 'DISABLED' }),
  employee('205', 'SECOND', {}, { status: 'DISABLED' }),
  employee('101', 'FIRST', {}, { shopId: 12 }),
]
const detail = [
  { userNo: '101', positionSeq: 0, count: 7 },
  { userNo: '102', positionSeq: 1, count: 3 },
  { userNo: '205', positionSeq: 1, count: 4 },
] as const

test.each<[string, SignedInUser, string | undefined, string]>([
  [
    'the whole shop, group by group',
    { managerRole: 'SHOP' },
    undefined,
    '102 FIRST 0, 102 SECOND 3, 101 FIRST 7, 201 SECOND 0, 202 SECOND 0, 203 SECOND 0, 205 SECOND 4',
  ],
  ['one department', { managerRole: 'MERCHANT' }, 'BODY', '203 SECOND 0, 205 SECOND 4'],
  [
    'an adviser with a group',
    { managerRole: 'FIRST', shopId: 11, no: '101', groupUserNos: ['201'] },
    undefined,
    '101 FIRST 7, 201 SECOND 0',
  ],
  [
    'an adviser who also works as a beautician in the group',
    { managerRole: 'FIRST', shopId: 11, no: '102' },
    undefined,
    '102 FIRST 0, 102 SECOND 3',
  ],
])('%s', (_, me, departmentNo, expected) => {
  const figures = staffFigures([...detail], { staff, me, shopId: 11, departmentNo })
  expect(figures.map(each => `${each.staff.no} ${each.positionNo} ${each.count}`).join(', ')).toBe(expected)
})
