import { expect, test, vi } from 'vitest'
import { provideStandIns } from '@/core/test-services'
import { readScheme } from './read-scheme'

test('combines what several departments use, and takes what a scheme does not name from the default scheme', async () => {
  const defaultScheme = { source: [{ code: 'd' }], tagType: [{ code: 'z' }], classifyType: [{ code: 'c' }] }
  const schemes: Record<string, object> = {
    A: { source: null, tagType: [{ code: 'x', of: 'A' }] },
    B: { source: null, tagType: [{ code: 'y' }, { code: 'x', of: 'B' }] },
    C: {},
  }
  const get = vi.fn(async (_models, { departments }: { departments: Record<string, string[]> }) => ({
    ...schemes[departments[3]!.join()],
    defaultScheme,
  }))
  provideStandIns({ metadata: { get: get as never } })
  const models = ['source', 'tagType', 'classifyType'] as const
  expect(await readScheme(models, 3, ['A'])).toEqual({ source: [], tagType: [{ code: 'x', of: 'A' }], classifyType: [{ code: 'c' }] })
  expect(await readScheme(models, 3, ['A', 'B', 'C'])).toEqual({
    source: [{ code: 'd' }],
    tagType: [{ code: 'z' }, { code: 'y' }, { code: 'x', of: 'B' }],
    classifyType: [{ code: 'c' }],
  })
})
