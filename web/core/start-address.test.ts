// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { getCookie, setCookie } from './cookies'
import { getQueryVariable, getRootURL, normalizeStartUrl } from './start-address'

const at = (address: string) => history.replaceState({ page: 1 }, '', address)

test.each([
  ['/?env=1&mid=m42#/pages/index/index', '/#/pages/index/index?env=1&mid=m42'],
  ['/?code=abc&state=STATE#/pages/a?taskId=7', '/#/pages/a?taskId=7&code=abc&state=STATE'],
  ['/?old=1?env=3#/a', '/#/a?env=3'],
  ['/?tvs=dorw', '/#/?tvs=dorw'],
  ['/#/a?b=1', '/#/a?b=1'],
])('the start address %s becomes %s', (given, normal) => {
  at(given)
  const entries = history.length
  normalizeStartUrl()
  expect(location.pathname + location.search + location.hash).toBe(normal)
  expect(history.length).toBe(entries)
})

test('parameters are read as they stand, the last of a name', () => {
  at('/#/a?x=1&y=%E4%BD%A0&x=3&z')
  expect(['x', 'y', 'z', 'w'].map(getQueryVariable)).toEqual(['3', '%E4%BD%A0', undefined, undefined])
  expect(getRootURL()).toBe(location.origin + '/')
  at('/#/a')
  expect(getQueryVariable('x')).toBeNull()
})

test('a cookie is found among others, without what earlier builds wrote behind it', () => {
  setCookie('first', '1', '7d')
  document.cookie = 'wecomUserId=u7,expries=Tue, 01 Jan 2030'
  expect(getCookie('wecomUserId')).toBe('u7')
  expect(getCookie()).toMatchObject({ first: '1', wecomUserId: 'u7' })
  setCookie('first', '1', '0s')
  expect(getCookie('first')).toBeUndefined()
})
