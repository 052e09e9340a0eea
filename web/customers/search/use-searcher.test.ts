// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { provideStandIns } from '@/core/test-services'
import { createStorage } from '@/core/storage'
import type { CustomerScheme } from '../use-member-list-state'
import { useSearcher } from './use-searcher'

const scheme = {
  classifyType: [
    { code: 'STAGE', name: '阶段' },
    { code: 'LIFE', name: '周期' },
    { code: 'SKIN', name: '肤质' },
  ],
  classify: [
    ['STAGE', 'MEMBER', 'DEFAULT'],
    ['STAGE', 'TRIAL', 'DEFAULT'],
    ['LIFE', 'DANGER', 'DEFAULT'],
    ['SKIN', 'DRY', 'MANUAL'],
    ['SKIN', 'OILY', 'MANUAL'],
  ].map(([typeCode, code, type]) => ({ typeCode, code, type, name: code })),
  tagType: [
    { code: 'HABIT', name: '习惯' },
    { code: 'CARE', name: '护理' },
  ],
  tag: [
    ['HABIT', 'A'],
    ['CARE', 'B'],
    ['HABIT', 'C'],
  ].map(([typeCode, code]) => ({ typeCode, code, name: code })),
} as unknown as CustomerScheme

const toast = vi.fn()
beforeEach(() => {
  localStorage.clear()
  toast.mockClear()
  provideStandIns({
    db: createStorage(),
    message: { showToast: toast, error: toast },
    theme: { version: 'brix' },
    request: async () => ({ code: 'SUCCESS', content: [] }),
  })
})

test.each<[string, string[], object | undefined]>([
  ['one class of each type', ['MEMBER', 'DRY', 'OILY'], { stageCodes: ['MEMBER'], classifyCodes: ['OILY'] }],
  ['the later of two stages', ['MEMBER', 'DANGER'], { stageCodes: ['DANGER'], classifyCodes: null }],
  ['nothing any more', ['DRY', 'DRY'], undefined],
])('searches by %s', (_, taps, search) => {
  const hand = vi.fn()
  const searcher = useSearcher(() => scheme, hand)
  taps.forEach(searcher.toggle)
  searcher.searchSelected()
  expect([hand.mock.calls[0]?.[0], toast.mock.calls.length]).toEqual([search, search ? 0 : 1])
})

test('tags keep their order, are offered again, and a damaged saved search says so', () => {
  const hand = vi.fn()
  const first = useSearcher(() => scheme, hand)
  first.mode.value = 'tags'
  for (const tag of ['B', 'C', 'A']) first.toggle(tag)
  first.searchSelected()
  expect(hand).toHaveBeenCalledWith({ tags: ['A', 'C', 'B'] }, 'A、C、B')

  const next = useSearcher(() => scheme, hand)
  next.mode.value = 'tags'
  expect(next.chosen.value).toEqual(['A', 'C', 'B'])
  next.searchSaved({ detail: '{"tags"' } as never)
  expect([hand.mock.calls.length, toast.mock.calls.length]).toEqual([1, 1])
})
