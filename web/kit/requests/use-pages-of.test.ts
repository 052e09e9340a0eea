import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { usePagesOf } from './use-pages-of'

test('turns to the last page if the current one no longer exists', async () => {
  let count = 45
  const { current, answer, turnTo } = usePagesOf(
    () => ({}),
    async ({ pageNum }) => ({ code: 'SUCCESS', success: true, message: '', content: `page ${pageNum}`, count }),
    20,
  )
  await turnTo(3)
  expect(current.value).toBe(3)
  count = 20
  await turnTo(3)
  await nextTick()
  await expect.poll(() => answer.value?.content).toBe('page 1')
  expect(current.value).toBe(1)
})
