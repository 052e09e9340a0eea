import { expect, test } from 'vitest'
import type { Position, SignedInUser, StaffUser } from '@/core/records/staff'
import { provideStandIns } from '@/core/test-services'
import { listAssignableStaff, listRemovableStaff } from './staff-groups'

provideStandIns({ metadata: { getPositionByShopId: (no: unknown) => no as string } })

const position = ['FIRST', 'SECOND'].flatMap(no =>
  [undefined, 'BODY', 'FACE'].map(departmentNo => ({ no, name: `${departmentNo}${no}`, shopId: 11, departmentNo })),
) as Position[]
const department = ['FACE', 'BODY'].map(no => ({ no, name: no, shopId: 11 }))
const user = [
  ['101', '高敏', 'FIRST', { groupNo: '1' }],
  ['102', '沈雯', 'FIRST', { groupNo: '2' }],
  ['201', '高敏', 'SECOND', { groupNo: '1' }],
  ['202', '高敏', 'SECOND', { groupSubNo: '2' }],
  ['203', '白露', 'SECOND', { status: 'DISABLED' }],
  ['201', '江晚', 'SECOND', { shopId: 12 }],
].map(([no, name, positionNo, more]) => ({
  no,
  name,
  shopId: 11,
  status: 'NORMAL',
  levels: [{ positionNo }],
  ...(more as object),
})) as StaffUser[]

test.each<[string, SignedInUser, string | undefined, string[]]>([
  ['to a manager all who work there', { managerRole: 'SHOP' }, undefined, ['FIRST: 高敏, 沈雯', 'SECOND: 高敏 201, 高敏 202']],
  ['under the names of the department', { managerRole: 'SHOP' }, 'FACE', ['FACEFIRST: 高敏, 沈雯', 'FACESECOND: 高敏 201, 高敏 202']],
  ['to an adviser and their group', { managerRole: 'FIRST', no: '102', groupNo: '2' }, undefined, ['FIRST: 沈雯', 'SECOND: 高敏']],
])('offers %s', (_, me, departmentNo, expected) => {
  const groups = listAssignableStaff({ position, department, user }, 11, me, departmentNo)
  expect(groups.map(({ title, staff }) => `${title}: ${staff.map(({ name }) => name).join(', ')}`)).toEqual(expected)
})

test.each<[string, SignedInUser, string[]]>([
  ['an adviser', { managerRole: 'FIRST', no: '102', groupNo: '2' }, ['202', '203']],
  ['a manager', { managerRole: 'SHOP' }, ['201', '202', '203']],
])('%s can remove beauticians, but an adviser none who works for another group', (_, me, removable) => {
  const assigned = ['201', '202', '203'].map(no => ({ positionNo: 'SECOND' as const, no }))
  expect(listRemovableStaff(assigned, user, 11, me).map(({ no }) => no)).toEqual(removable)
})
