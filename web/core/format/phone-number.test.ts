import { expect, it } from 'vitest'
import type { MetadataStore } from '../metadata/store'
import { provideServices } from '../services'
import { isValidPhone, phoneLink } from './phone-number'

const merchant = (config: object) => provideServices({ metadata: { getInterConfig: () => config } as MetadataStore })

it.each<[string, object, object, boolean]>([
  ['13812345678', {}, {}, true],
  ['+86-13812345678', {}, {}, true],
  ['23812345678', {}, {}, false],
  ['2025550123', {}, {}, false],
  ['2025550123', { countryCode: 'US' }, {}, true],
  ['2021150123', { countryCode: 'US' }, {}, false],
  ['2025550123', { countryCode: 'CN' }, { code: 'isLimitMobile' }, true],
  ['123', { isLimitMobile: 'N' }, { code: 'isLimitMobile' }, true],
  ['123', {}, { code: 'isLimitMobile', merchantInterConfig: { isLimitMobile: 'N' } }, true],
  ['1234567', { countryCode: 'CN' }, { code: 'login' }, true],
  ['123456a', {}, { code: 'login' }, false],
  ['13812345678', { countryCode: 'US' }, { code: '0086' }, true],
  ['13812345678', {}, { code: 'xx-XX' }, true],
  ['0501234567', {}, { code: 'he-IL' }, true],
  ['010-12345678', {}, { type: 'fixed' }, true],
  ['+86-0571-1234567', {}, { type: 'fixed' }, true],
  ['12345678', {}, { type: 'fixed' }, false],
])('the telephone number %s with %j and %j', (number, config, options, isValid) => {
  merchant(config)
  expect(isValidPhone(number, options)).toBe(isValid)
})

it.each([
  ['+86 138-1234-5678', 'tel:+8613812345678'],
  ['*21*13900000000#', 'tel:2113900000000'],
  ['--', undefined],
])('%s is called as %s', (number, address) => expect(phoneLink(number)).toBe(address))
