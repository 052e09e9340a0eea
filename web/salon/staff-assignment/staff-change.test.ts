import { expect, test } from 'vitest'
import type { AssignedStaff } from '@/core/records/staff'
import { getStaffChange } from './staff-change'

const groups = [
  { positionNo: 'FIRST' as const, title: '', staff: [{ no: '1', name: '' }, { no: '2', name: '' }] },
  { positionNo: 'SECOND' as const, title: '', staff: [{ no: '1', name: '' }, { no: '3', name: '' }] },
]
const read = (text: string) => text.split(' ').filter(Boolean).map((each): AssignedStaff =>
  ({ positionNo: each.startsWith('F') ? 'FIRST' : 'SECOND', no: each.slice(1) }))

test.each([
  ['no change', 'F1 S3 S9', 'F1 S3', undefined],
  ['another adviser', 'F1 S3', 'F2 S3', 'F2, N N'],
  ['a beautician who is not offered stays', 'S9', 'F1', 'F1, N N'],
])('%s', (_, before, now, sent) => {
  const change = getStaffChange(read(before), groups, { users: read(now), isClearAdviser: 'N', isClearUser: 'N' })
  const users = change?.users?.map(({ positionNo, no }) => positionNo[0] + no).join(' ') ?? ''
  expect(change && `${users}, ${change.isClearAdviser} ${change.isClearUser}`).toBe(sent)
})
