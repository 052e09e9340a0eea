// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { createStorage } from '../storage'
import { chooseStartEdition } from './start-edition'
import { inkShade, solidShade } from './shades'
import { createTheme, hex2Rgba } from './theme'

const db = createStorage()
const store = (version: string) => db.setItem('qyr_crm_themeColor', JSON.stringify({ version }))

beforeEach(() => {
  localStorage.clear()
  history.replaceState(null, '', '/#/')
})

test.each([
  { stored: '', asked: 'brix', force: false, version: 'brix', minorColor: '#FEA873', versionMap: 'brix' },
  { stored: '', asked: 'velumira', force: true, version: 'qyr', minorColor: '#538fff', versionMap: 'vlm' },
  { stored: 'velmora', asked: 'dorw', force: false, version: 'velmora', minorColor: '#66B3E5', versionMap: 'qyr' },
  { stored: 'velmora', asked: 'dorw', force: true, version: 'dorw', minorColor: '#66B3E5', versionMap: 'dorw' },
  { stored: '', asked: 'constructor', force: true, version: 'qyr', minorColor: '#FEA873', versionMap: 'qyr' },
])('with "$stored" stored, init("$asked", $force) runs $version', ({ stored, asked, force, ...expected }) => {
  if (stored) store(stored)
  const theme = createTheme({ db })
  if (!stored) db.removeItem('qyr_crm_themeColor')
  theme.init({ themeVersion: asked }, force)
  expect(theme).toMatchObject(expected)
})

test('colours reach styles and the whole document', () => {
  const theme = createTheme({ db })
  expect(hex2Rgba('#6fafff')).toEqual([111, 175, 255])
  expect(theme.addStyle()).toMatch(/^--mainColor: #FE6C6C;--minorColor: #FEA873;.*--fontColorB: 51;$/)
  expect(theme.addStyle(true)).toHaveLength(16)
  expect(document.documentElement.style.getPropertyValue('--mainColorG')).toBe('108')
  expect(document.documentElement.style.getPropertyValue('--main-ink')).toBe('#c53333')
})

test.each([
  ['#FE6C6C', '#c53333', '#d44242'],
  ['#6fafff', '#2c6cbc', '#3777c7'],
  ['#C6A665', '#866625', '#917130'],
  ['#414F30', '#414f30', '#414f30'],
])('%s is written in %s and filled with %s', (color, ink, solid) => {
  expect([inkShade(color), solidShade(color)]).toEqual([ink, solid])
})

test.each([
  { address: '/#/?tvs=dorw', last: 'velmora', login: 'lunv', runs: 'dorw' },
  { address: '/#/?tvs=qyr', last: 'velumira', login: '', runs: 'vlm' },
  { address: '/#/', last: 'velmora', login: 'lunv', runs: 'lunv' },
  { address: '/#/', last: 'brix', login: '', runs: 'brix' },
  { address: '/#/', last: '', login: '', runs: 'qyr' },
])('$address after $last starts as $runs', ({ address, last, login, runs }) => {
  history.replaceState(null, '', address)
  if (last) store(last)
  if (login) db.setItem('qyr_crm_LOGIN_themeColor', login)
  chooseStartEdition(db)
  expect(createTheme({ db }).versionMap).toBe(runs)
})
