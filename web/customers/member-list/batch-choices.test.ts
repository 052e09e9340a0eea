import { expect, test, vi } from 'vitest'
import { computed, ref } from 'vue'
import { provideStandIns } from '@/core/test-services'
import { batchChoices } from './batch-choices'

const toTags = (codes: string) => codes.split(' ').map(code => ({ code, name: code }))

test('setting tags changes only those that the user has added or removed', async () => {
  // The shop doesn't offer "ELSEWHERE". While the tree was open, a colleague has added "NEW" and removed "LOST" from one customer.
  const state = {
    scheme: ref({ tag: toTags('ADDED REMOVED LOST NEW ELSEWHERE') }),
    tags: ref([{ key: 'TYPE', children: ['ADDED', 'REMOVED', 'LOST', 'NEW'].map(code => ({ key: code, code })) }]),
  }
  const content = ['REMOVED NEW ELSEWHERE LOST', 'REMOVED NEW ELSEWHERE ONE'].map((tags, index) => ({
    id: 5 + index,
    name: '',
    tags: toTags(tags),
  }))
  const request = vi.fn(async (_: { method: string }): Promise<object> => ({ code: 'SUCCESS', content }))
  provideStandIns({ request })

  const choices = batchChoices(state as never, { sharedTags: computed(() => ['REMOVED', 'LOST', 'ELSEWHERE']) } as never)
  choices.tags!.tree()
  await choices.tags!.send(['ADDED', 'LOST'], [5, 6])
  expect(request).toHaveBeenLastCalledWith(expect.objectContaining({ data: { customerIds: [5, 6], tags: toTags('NEW ELSEWHERE ADDED') } }))

  // The search doesn't find customer 6, whom a colleague has marked as invalid.
  request
    .mockResolvedValueOnce({ code: 'SUCCESS', content: [content[0]] })
    .mockResolvedValueOnce({ code: 'SUCCESS', content: { id: 6, name: '', tags: toTags('NEW') } })
  await choices.tags!.send(['ADDED', 'LOST'], [5, 6])
  expect(request).toHaveBeenLastCalledWith(expect.objectContaining({ data: { customerIds: [5, 6], tags: toTags('NEW ADDED') } }))

  request.mockClear()
  request.mockResolvedValueOnce({ code: 'SUCCESS', content: [] }).mockResolvedValue({ code: 'SUCCESS', content: null })
  await expect(choices.tags!.send(['ADDED'], [5, 6])).rejects.toBeTruthy()
  expect(request.mock.calls.every(([{ method }]) => method !== 'PATCH')).toBe(true)
})

test('a class that all selected customers had is removed if the user deselects it', async () => {
  const request = vi.fn(async (_: { method: string }) => ({ code: 'SUCCESS' }))
  provideStandIns({ request })
  const state = {
    scheme: ref({ classifyType: [{ code: 'VALUE' }, { code: 'SKIN' }] }),
    classes: ref([
      { key: 'VALUE', children: [{ key: 'A', code: 'A' }] },
      { key: 'SKIN', children: [{ key: 'DRY', code: 'DRY' }] },
    ]),
  }
  const { classes } = batchChoices(state as never, { sharedClasses: computed(() => ['A']) } as never)
  classes!.tree()
  await classes!.send(['DRY'], [5, 6])
  const classifys = [
    { classifyTypeCode: 'VALUE', classifyCode: 'A', isClear: 'Y' },
    { classifyTypeCode: 'SKIN', classifyCode: 'DRY', isClear: 'N' },
  ]
  expect(request).toHaveBeenCalledWith(
    expect.objectContaining({
      data: { customerIds: [5, 6], classifys, classifyTypeCodes: ['VALUE', 'SKIN'] },
    }),
  )
})
