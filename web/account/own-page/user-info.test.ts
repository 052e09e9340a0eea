import { expect, test } from 'vitest'
import type { UserLevel } from '@/core/records/staff'
import { tagsForOneLine, formatLevelName } from './user-info'

test.each([
  [[], [], false],
  [['一二三四五六', '一二三四五六'], ['一二三四五六', '一二三四五六'], false],
  [['一二三四五六七', '一二三四五六', '一'], ['一二三四五六七'], true],
])('of the tags %j there is room for %j', (labels, shown, isCut) => expect(tagsForOneLine(labels)).toEqual({ shown, isCut }))

const levels = [
  { positionNo: 'FIRST', name: '顾问' },
  { positionNo: 'SECOND', name: '资深美容师' },
] as UserLevel[]

test.each([
  [{ levels, managerRole: 'SECOND' }, '资深美容师'],
  [{ levels, managerRole: 'SHOP' }, ''],
  [{ levels }, '顾问'],
  [{}, ''],
] as const)('%j works as "%s"', (user, name) => expect(formatLevelName(user as object)).toBe(name))
