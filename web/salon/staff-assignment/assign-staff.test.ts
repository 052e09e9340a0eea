import { expect, test } from 'vitest'
import type { AssignedStaff } from '@/core/records/staff'
import { createStaffMerger } from './assign-staff'
import type { StaffChoice } from './staff-groups'

const named = (...numbers: string[]) => numbers.map(no => ({ no, name: '' }))
const groups = [
  { positionNo: 'FIRST' as const, title: '', staff: named('1', '2') },
  { positionNo: 'SECOND' as const, title: '', staff: named('1', '2', '3', '4') },
]
/** Reads a text such as "F1 S3", which stands for adviser 1 and beautician 3. */
const read = (text: string) =>
  text
    .split(' ')
    .filter(Boolean)
    .map((each): AssignedStaff => ({ positionNo: each.startsWith('F') ? 'FIRST' : 'SECOND', no: each.slice(1) }))
const write = (staff: readonly AssignedStaff[]) => staff.map(({ positionNo, no }) => positionNo[0] + no).join(' ')
const choose = (text: string, ...cleared: StaffChoice['cleared']): StaffChoice => ({ users: read(text), cleared })

// When the sheet was opened, the customer had adviser 1 and beautician 1 (F1 S1).
test.each<[string, string, StaffChoice, string]>([
  ['no change', 'F1 S1 S9', choose('F1 S1'), 'F1 S1 S9'],
  ['another adviser', 'F1 S1', choose('F2 S1'), 'S1 F2'],
  ['a beautician whom the user may not remove', 'F1 S1 S9', choose('F1'), 'F1 S9'],
  ['another beautician was assigned in the meantime', 'F1 S1 S2', choose('F1 S1 S3'), 'F1 S1 S2 S3'],
  ['the beautician was replaced in the meantime', 'F1 S2', choose('F1 S1 S3'), 'F1 S2 S3'],
  ['the adviser was replaced in the meantime', 'F2 S1', choose('F1 S3'), 'F2 S3'],
  ['the beautician was replaced while the user removes the old one', 'F1 S2', choose('F1', 'SECOND'), 'F1 S2'],
  ['nobody remains', 'F1 S1', choose('', 'FIRST', 'SECOND'), ''],
])('%s', (_, current, choice, expected) => {
  const before = read('F1 S1')
  expect(write(createStaffMerger(before, before, groups)(choice, read(current)))).toBe(expected)
})

// Both customers have beautician 1 (S1), who is therefore chosen in the sheet. Beautician 9 (S9) has left the shop.
test.each<[string, StaffChoice, string[]]>([
  ['one more beautician', choose('S1 S3'), ['F1 S1 S2 S3', 'S1 S3']],
  ['another beautician', choose('S3'), ['F1 S2 S3', 'S3']],
  ['an adviser', choose('F2 S1'), ['F1 S1 S2 F2', 'S1 S9 F2']],
  ['no beauticians', choose('', 'SECOND'), ['F1', '']],
])('several customers get %s and keep the others', (_, choice, expected) => {
  const customers = ['F1 S1 S2', 'S1 S9'].map(read)
  expect(customers.map(staff => write(createStaffMerger(staff, read('S1'), groups)(choice, staff)))).toEqual(expected)
})

test.each([
  ['another one instead', 'F1 S3', 'F1 S3'],
  ['put back', 'F1 S1', 'F1 S1'],
  ['nobody', 'F1', 'F1'],
])('after the response to assigning S4 was lost: %s', (_, now, expected) => {
  const before = read('F1 S1')
  const merge = createStaffMerger(before, before, groups)
  merge(choose('F1 S4'), before)
  expect(write(merge(choose(now), read('F1 S4')))).toBe(expected)
})
