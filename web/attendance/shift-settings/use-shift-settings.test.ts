import { expect, test } from 'vitest'
import type { SavedShift, ShiftConfig } from '@/core/records/attendance'
import { addIdsOfSavedShifts } from './use-shift-settings'

const draft = (name: string, id?: number): SavedShift => ({ id, name, shopId: 11, checkInTime: '09:00', checkOutTime: '18:00' })
const saved = (name: string, id: number) => ({ id, name, checkInTimeValue: '09:00', checkOutTimeValue: '18:00' }) as ShiftConfig

test('after a lost response, new shifts get the ids of the saved ones, each id once', () => {
  const drafts = [draft('早班', 1), draft('周末班'), draft('周末班'), draft('早班'), draft('节日班')]
  addIdsOfSavedShifts(drafts, [saved('早班', 1), saved('周末班', 2), saved('周末班', 3)])
  expect(drafts.map(({ id }) => id)).toEqual([1, 2, 3, undefined, undefined])
})
