import { expect, test } from 'vitest'
import type { MetadataStore } from '../metadata/store'
import type { Permission } from '../metadata/permissions'
import { onlyPermissions } from '../metadata/test-permissions'
import { provideServices } from '../services'
import { maskMobile } from './mobile-number'

test.each<[Permission[], string | undefined, string]>([
  [[], '13812345678', '138****5678'],
  [[], '123', '123'],
  [[], undefined, ''],
  [['seeMobileNumbers'], '13812345678', '13812345678'],
  [['seeMobileNumbers', 'seeOnlyMaskedMobileNumbers'], '13812345678', '*****'],
])('with the permissions %j, %s reads %s', (granted, mobile, text) => {
  provideServices({ metadata: { getPermissions: () => onlyPermissions(...granted) } as unknown as MetadataStore })
  expect(maskMobile(mobile)).toBe(text)
})
