import { expect, test } from 'vitest'
import type { CustomerProperty } from '@/core/records/assets'
import { unusableReason } from './unusable-reason'

const now = 1000

test.each<[Partial<CustomerProperty>, string | undefined]>([
  [{}, undefined],
  [{ invalidStartTime: now - 1, invalidTime: now + 1 }, undefined],
  [{ invalidTime: now - 1 }, '已过期'],
  [{ invalidStartTime: now + 1 }, '未生效'],
  [{ isFreeze: 'Y', invalidTime: now - 1 }, '冻结中'],
  // The validity period begins when the asset is first used.
  [{ validType: 'CONSUME', invalidMonths: 12 }, undefined],
])('%o can’t be used because it is %s', (asset, reason) => expect(unusableReason(asset as CustomerProperty, now)).toBe(reason))
