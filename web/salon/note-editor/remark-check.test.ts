import { expect, test } from 'vitest'
import { openModals } from '@/runtime/dialogs'
import { useRemarkCheck } from './remark-check'

test('only a colleague’s remark is replaced with a question, not the user’s own whose response was lost', async () => {
  const mayReplaceRemark = useRemarkCheck()
  expect(await mayReplaceRemark({ id: 1, opened: '', typed: '喜欢坐窗边', stored: '' })).toBe(true)
  expect(await mayReplaceRemark({ id: 1, opened: '', typed: '喜欢安静', stored: '喜欢坐窗边' })).toBe(true)

  for (const other of [
    { id: 1, stored: '对精油过敏' },
    // The user has saved the same text, but for another record.
    { id: 2, stored: '喜欢安静' },
  ]) {
    const answer = mayReplaceRemark({ ...other, opened: '', typed: '喜欢热茶' })
    await expect.poll(() => openModals().length).toBe(1)
    openModals()[0]!.answer(false)
    expect(await answer).toBe(false)
  }
})
