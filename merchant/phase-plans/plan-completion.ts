import type { Fen } from '@/core/wire'

interface Result {
  num?: number
  amount?: Fen
}

export const isRefund = ({ amount = 0 }: Result) => amount < 0

/**
 * Returns the planned items with `isComplete`. If an item is planned twice, each sale or use counts for only one of them. An item without a
 * number is complete after the first time.
 */
export function markCompleteItems<Planned extends { num?: number }, Done extends Result>(
  planned: Planned[],
  results: Done[],
  isSameItem: (item: Planned, result: Done) => boolean,
) {
  const left = new Map(results.filter(each => !isRefund(each)).map(each => [each, each.num || 1]))
  return planned.map(item => {
    let missing = item.num || 1
    for (const [result, count] of left) {
      if (!isSameItem(item, result)) continue
      const counted = Math.min(count, missing)
      left.set(result, count - counted)
      missing -= counted
    }
    return { ...item, isComplete: missing ? 'N' : 'Y' }
  })
}
