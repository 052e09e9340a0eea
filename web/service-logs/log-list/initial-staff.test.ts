import { expect, it } from 'vitest'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import { selectInitialStaff, selectUserByDefault } from './initial-staff'

const shop = [{ id: 11, name: '徐汇店' }]
const staff: StaffUser[] = [
  { id: 1, no: '101', name: '许知夏', shopId: 11, groupNo: 'g1' },
  { id: 2, no: '201', name: '苏晚晴', shopId: 11, groupNo: 'g2', groupSubNo: 'g1' },
  { id: 3, no: '202', name: '罗紫涵', shopId: 11, groupNo: 'g2' },
  { id: 4, no: '201', name: '程凯', shopId: 12, groupSubNo: 'g1' },
]

it.each<[string, SignedInUser, first: number[], none: number[]]>([
  ['head office', { managerRole: 'MERCHANT' }, [], []],
  ['a shop owner', { managerRole: 'SHOP', shopId: 11 }, [], []],
  ['an adviser with a group', { id: 1, managerRole: 'FIRST', shopId: 11, groupNo: 'g1' }, [1, 2], [1]],
  ['an adviser without one', { id: 1, managerRole: 'FIRST', shopId: 11 }, [1], [1]],
  ['a beautician', { id: 3, managerRole: 'SECOND', shopId: 11, groupNo: 'g2' }, [3], [3]],
])('%s: the employees at first, and if none are selected', (_, user, first, none) => {
  const empty = { shop, department: [], user: [] }
  const idsOf = ({ user }: { user: { id?: number }[] }) => user.map(({ id }) => id)
  expect([idsOf(selectInitialStaff(empty, user, staff)), idsOf(selectUserByDefault(empty, user))]).toEqual([first, none])
})
