import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { provideServices } from '@/core/services'
import { batchChoices } from './batch-choices'

test('a tag that all customers have and the shop does not offer stays', async () => {
  const request = vi.fn(async () => ({ code: 'SUCCESS' }))
  provideServices({ request: request as never })
  const tag = ['USED', 'GONE', 'ELSEWHERE'].map(code => ({ code, name: code }))
  const state = { scheme: ref({ tag }), tags: ref([{ key: 'TYPE', children: [{ key: 'USED' }, { key: 'GONE' }] }]) }
  const choices = batchChoices(state as never, { sharedTags: ref(['GONE', 'ELSEWHERE']) } as never)
  await choices.tags!.send(['USED'], [5])
  expect(request).toHaveBeenCalledWith(expect.objectContaining({ data: { customerIds: [5], tags: [tag[0], tag[2]] } }))
})
