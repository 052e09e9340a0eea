import { expect, test, vi } from 'vitest'
import { provideStandIns } from '@/core/test-services'
import { ownScheme, readScheme, type Scheme } from './read-scheme'

test('combines what several departments use', async () => {
  const schemes: Record<string, Scheme> = {
    A: { source: [{ code: 's' }], tagType: [{ code: 'x', of: 'A' }] },
    B: { source: null, tagType: [{ code: 'y' }, { code: 'x', of: 'B' }] },
    C: { defaultScheme: { tagType: [{ code: 'z' }] }, originScheme: {} },
  }
  const get = vi.fn(async (_models, { departments }: { departments: Record<string, string[]> }) => schemes[departments[3]!.join()])
  provideStandIns({ metadata: { get: get as never } })
  expect(await readScheme(['source', 'tagType'], { 3: ['A', 'B', 'C'] })).toEqual({
    source: [{ code: 's' }],
    tagType: [{ code: 'z' }, { code: 'y' }, { code: 'x', of: 'B' }],
  })
  expect(ownScheme(schemes.C!)).toEqual({ tagType: [{ code: 'z' }] })
})
