import { expect, test } from 'vitest'
import type { LastLoginInfo } from '../records/sign-in'
import type { PositionNo } from '../records/staff'
import { chooseWecomRole, toPickerEntry, type WecomRole } from './choose-role'

const role = (id: number, positionNo: PositionNo, isBindWeUser: 'Y' | 'N' = 'N'): WecomRole => ({ user: { id }, positionNo, isBindWeUser })

test.each<[string, WecomRole[], LastLoginInfo, number]>([
  ['the bound role at first', [role(1, 'FIRST'), role(2, 'SECOND', 'Y')], {}, 2],
  ['the role chosen last', [role(1, 'FIRST'), role(2, 'SECOND', 'Y')], { userId: 1, positionNo: 'FIRST' }, 1],
  ['the first where the last choice is gone', [role(1, 'FIRST'), role(2, 'SECOND', 'Y')], { userId: 7 }, 1],
  ['the first where none is bound', [role(1, 'FIRST'), role(2, 'SECOND')], { userId: 2, positionNo: 'SECOND' }, 1],
])('%s', (_, roles, last, userId) => {
  expect(chooseWecomRole(roles, last).userId).toBe(userId)
})

test('a role is named by the level of its position in its department', () => {
  const level = (departmentNo: string, name: string) => ({ positionNo: 'FIRST' as const, no: name, name, departmentNo })
  const user = { id: 1, departmentNo: 'B', levels: [level('A', '初级'), level('B', '高级')] }
  expect(toPickerEntry({ user, positionNo: 'FIRST' })).toMatchObject({ levelName: '高级', userName: '' })
})
