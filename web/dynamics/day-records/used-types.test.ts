import { expect, test } from 'vitest'
import type { ActionType } from '@/core/records/action'
import { withoutUnused } from './used-types'

const types = ['CALL', 'SERVICE_WARN', 'SERVICE_DANGER', 'RIGHTS'].map(code => ({ code }) as ActionType)

test.each([
  [[], 'CALL SERVICE_WARN SERVICE_DANGER RIGHTS'],
  [[{ thresholdServiceWarn: 30, thresholdAmountDanger: 500 }], 'CALL SERVICE_WARN'],
  [[{ thresholdServiceDanger: 60, thresholdAmountDanger: 500, thresholdTimesDanger: 3 }], 'CALL SERVICE_DANGER RIGHTS'],
])('with the settings %j, a shop uses %s', (settings, used) =>
  expect(
    withoutUnused(types, settings)
      .map(({ code }) => code)
      .join(' '),
  ).toBe(used),
)
