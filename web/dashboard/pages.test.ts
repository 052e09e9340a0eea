// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { provideStandIns } from '@/core/test-services'
import { createLastChoice } from '@/core/session/last-choice'
import { createStorage } from '@/core/storage'
import { dashboardKeptKeys } from './pages'

beforeEach(() => localStorage.clear())

test('a sign-out leaves what belongs to the phone, and to whom it expects next', () => {
  const db = createStorage()
  const lastChoice = createLastChoice(db)
  provideStandIns({ db, session: { lastChoice } })
  db.keepOnSignOut(...dashboardKeptKeys)
  lastChoice.remember({ mobile: '138', merchantId: 1 })
  const kept = ['last_login_info', 'QYR_crm_workSpace', 'completion_138_1_BIRTH']
  const gone = ['qyr_business_token', 'homeConfig', 'completion_139_1_BIRTH']
  for (const key of [...kept.slice(1), ...gone]) db.setItem(key, 'x')
  localStorage.setItem('theirs', 'of the page around the app')
  db.clearUser()
  expect(Object.keys(localStorage).sort()).toEqual([...kept, 'theirs'].sort())
})
