// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import type { Environment } from '../environment'
import { provideServices } from '../services'
import { createStorage } from '../storage'
import type { ThemeService } from '../theme/theme'
import { storeLaunchScene, storeOpeningScene } from './launch-scene'

const db = createStorage()

beforeEach(() => {
  localStorage.clear()
  window.QUORVIA_SETTINGS = { serverHost: 'salon.example' }
  provideServices({
    db,
    environment: { getEnvFunc: () => 1 } as Environment,
    theme: { version: 'qyr' } as ThemeService,
  })
})

const scene = { event: 'login', uuid: 'u', timestamp: '3', sceneMsg: 'login@u@3', isDone: false }

test.each([
  ['https://salon.example/qyr/crm/staging?event=login&uuid=u&timestamp=3', scene, true],
  ['https://salon.example/crm?event=login&uuid=u&timestamp=3', scene, true],
  ['https://salon.example/qyr/crm/staging?uuid=u', null, false],
  ['https://other.example/crm?event=login', null, true],
])('%s', (address, stored, staysKnown) => {
  db.setItem('ScanCodeInfo', address)
  storeLaunchScene()
  expect(db.getItem('launch_scene')).toEqual(stored)
  expect(!!db.getItem('ScanCodeInfo')).toBe(staysKnown)
})

test('a scanned code counts once', () => {
  db.setItem('ScanCodeInfo', 'https://salon.example/crm?event=login&uuid=u&timestamp=3')
  db.setItem('launch_scene', { ...scene, isDone: true })
  storeLaunchScene()
  expect(db.getItem('launch_scene')).toMatchObject({ isDone: true })
})

test.each([
  ['#/pagesC/profile/index?scene=profile_k7', { scene: 'profile_k7' }],
  ['#/?q=x&scene=1011', null],
])('opened at %s', (address, stored) => {
  location.hash = address
  storeOpeningScene()
  expect(db.getItem('optScene')).toEqual(stored)
})
