import { beforeEach, expect, test, vi } from 'vitest'
import type { Environment } from '../environment'
import type { AppRouter } from '../router/router'
import { provideServices } from '../services'
import { createStorage } from '../storage'
import type { ThemeService } from '../theme/theme'
import { routeLaunchScene } from './launch-scene'

const db = createStorage()
const replaceAll = vi.fn()

beforeEach(() => {
  localStorage.clear()
  window.QUORVIA_SETTINGS = { serverHost: 'salon.example' }
  provideServices({
    db,
    environment: { getEnvFunc: () => 1 } as Environment,
    theme: { version: 'qyr' } as ThemeService,
    router: { replaceAll } as unknown as AppRouter,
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
  void routeLaunchScene()
  expect(db.getItem('launch_scene')).toEqual(stored)
  expect(!!db.getItem('ScanCodeInfo')).toBe(staysKnown)
  expect(replaceAll).toHaveBeenLastCalledWith({ name: 'dashboard' })
})

test('a scanned code counts once', () => {
  db.setItem('ScanCodeInfo', 'https://salon.example/crm?event=login&uuid=u&timestamp=3')
  db.setItem('launch_scene', { ...scene, isDone: true })
  void routeLaunchScene()
  expect(db.getItem('launch_scene')).toMatchObject({ isDone: true })
})
