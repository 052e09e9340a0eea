// @vitest-environment node
import { expect, test } from 'vitest'
import { openSalons } from '../merchant/demo/demo-salon'
import { lanxin } from '../merchant/demo/people'
import { readModels } from './core/metadata/models'

const copy = (value: unknown) => JSON.parse(JSON.stringify(value)) as object

test('the configuration stays the same when it is read again from the device’s storage', () => {
  const { models } = openSalons(Date.parse('2026-03-09T10:00+08:00'), 'small').get(lanxin)!.metadata
  const stored = copy(readModels(copy(models)))
  expect(readModels(copy(stored))).toEqual(stored)
})
