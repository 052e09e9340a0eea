import { expect, test } from 'vitest'
import { nextTick, ref } from 'vue'
import type { TargetedCustomer } from '@/core/records/kpi'
import { useTargetPages } from './use-target-pages'

const sold = { ext: [{}] } as unknown as TargetedCustomer
const used = { consumeExt: [{}] } as unknown as TargetedCustomer

test('skips pages without targets of the shown kind, and searches all pages with one request', async () => {
  const month = ref(1)
  const requests: number[] = []
  const months: Record<number, TargetedCustomer[]> = { 1: Array(60).fill(used), 2: [...Array(20).fill(used), ...Array(40).fill(sold)] }
  const { answer, current, loading, turnPage, kind } = useTargetPages(
    () => ({ shopId: 11, month: month.value }),
    async ({ month, pageNum, pageSize }) => {
      requests.push(pageSize)
      const customers = months[month]!
      return { code: 'SUCCESS', content: customers.slice((pageNum - 1) * pageSize, pageNum * pageSize), count: customers.length }
    },
    20,
    { customersOf: content => content },
  )
  const settle = async () => {
    await nextTick()
    await expect.poll(() => loading.value).toBe(false)
  }
  await settle()
  expect([current.value, answer.value?.content.length, requests]).toEqual([1, 20, [20, 60]])
  month.value = 2
  await expect.poll(() => [current.value, answer.value?.content[0]]).toEqual([2, sold])
  await turnPage(1)
  await expect.poll(() => current.value).toBe(3)
  kind.value = 'consume'
  await expect.poll(() => current.value).toBe(1)
})
