import { expect, test, vi } from 'vitest'
import { computed, ref } from 'vue'
import { provideStandIns } from '@/core/test-services'
import { batchChoices } from './batch-choices'

test('a tag that all customers have and the shop does not offer stays', async () => {
  const request = vi.fn(async () => ({ code: 'SUCCESS' }))
  provideStandIns({ request })
  const tag = ['USED', 'GONE', 'ELSEWHERE'].map(code => ({ code, name: code }))
  const state = { scheme: ref({ tag }), tags: ref([{ key: 'TYPE', children: [{ key: 'USED' }, { key: 'GONE' }] }]) }
  const choices = batchChoices(state as never, { sharedTags: computed(() => ['GONE', 'ELSEWHERE']) } as never)
  await choices.tags!.send(['USED'], [5])
  expect(request).toHaveBeenCalledWith(expect.objectContaining({ data: { customerIds: [5], tags: [tag[0], tag[2]] } }))
})
