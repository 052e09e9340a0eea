import { expect, test } from 'vitest'
import type { AssignedStaff } from '@/core/records/staff'
import { getStaffChange, mergeStaffChange } from './staff-change'
import type { StaffChange } from './staff-groups'

const groups = [
  {
    positionNo: 'FIRST' as const,
    title: '',
    staff: [
      { no: '1', name: '' },
      { no: '2', name: '' },
    ],
  },
  {
    positionNo: 'SECOND' as const,
    title: '',
    staff: [
      { no: '1', name: '' },
      { no: '3', name: '' },
    ],
  },
]
const read = (text: string) =>
  text
    .split(' ')
    .filter(Boolean)
    .map((each): AssignedStaff => ({ positionNo: each.startsWith('F') ? 'FIRST' : 'SECOND', no: each.slice(1) }))

const write = (change?: StaffChange) => {
  const users = change?.users?.map(({ positionNo, no }) => positionNo[0] + no).join(' ') ?? ''
  return change && `${users}, ${change.isClearAdviser} ${change.isClearUser}`
}

test.each([
  ['no change', 'F1 S3 S9', 'F1 S3', undefined],
  ['another adviser', 'F1 S3', 'F2 S3', 'F2, N N'],
  ['a beautician who is not offered stays', 'S9', 'F1', 'F1, N N'],
])('%s', (_, before, now, sent) => {
  expect(write(getStaffChange(read(before), groups, { users: read(now), isClearAdviser: 'N', isClearUser: 'N' }))).toBe(sent)
})

// The customer had F1 S1 when the user opened the sheet.
test.each<[string, string, StaffChange, string, string]>([
  ['another beautician was assigned in the meantime', 'F1 S1 S2', { users: read('S1 S3') }, 'F1 S1 S2 S3', 'N N'],
  ['the beautician was replaced in the meantime', 'F1 S2', { users: read('S1 S3') }, 'F1 S2 S3', 'N N'],
  ['the adviser was replaced in the meantime', 'F2 S1', { users: read('S3') }, 'F2 S3', 'N N'],
  ['the beautician was replaced while the user removes the old one', 'F1 S2', { isClearUser: 'Y' }, 'F1 S2', 'N N'],
  ['nobody remains', 'F1 S1', { isClearUser: 'Y', isClearAdviser: 'Y' }, '', 'Y Y'],
])('%s', (_, current, change, users, flags) => {
  expect(write(mergeStaffChange(change, read('F1 S1'), read(current)))).toBe(`${users}, ${flags}`)
})

test.each([
  ['another one instead', 'S3', 'F1 S3, N N'],
  ['put back', 'S1', 'F1 S1, N N'],
  ['nobody', '', 'F1, N Y'],
])('after the response to assigning S9 was lost: %s', (_, now, result) => {
  const [before, sent, stored] = [read('F1 S1'), read('S9'), read('F1 S9')]
  const change = getStaffChange(before, groups, { users: [...read('F1'), ...read(now)], isClearAdviser: 'N', isClearUser: 'N' }, sent)
  expect(write(mergeStaffChange(change!, before, stored, sent))).toBe(result)
})
