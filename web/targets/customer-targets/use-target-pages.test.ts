import { expect, test } from 'vitest'
import { ref } from 'vue'
import { useTargetPages } from './use-target-pages'

test('skips pages without targets of the shown kind, also after a month without any', async () => {
  const month = ref(1)
  const { answer, current } = useTargetPages(
    () => ({ month: month.value }),
    async ({ month, pageNum }) => ({
      code: 'SUCCESS',
      success: true,
      message: '',
      content: { hasCash: month === 2 && pageNum === 2 },
      count: 60,
    }),
    20,
    { hasKind: ({ hasCash }) => hasCash },
  )
  await expect.poll(() => [current.value, answer.value?.content.hasCash]).toEqual([3, false])
  month.value = 2
  await expect.poll(() => [current.value, answer.value?.content.hasCash]).toEqual([2, true])
})
