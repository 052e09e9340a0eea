import { expect, test } from 'vitest'
import { openModals } from '@/runtime/dialogs'
import { useRemarkCheck } from './remark-check'

test('only a colleague’s remark is replaced with a question, not the user’s own whose response was lost', async () => {
  const mayReplaceRemark = useRemarkCheck()
  expect(await mayReplaceRemark({ opened: '', typed: '喜欢坐窗边', stored: '' })).toBe(true)
  expect(await mayReplaceRemark({ opened: '', typed: '喜欢安静', stored: '喜欢坐窗边' })).toBe(true)

  const answer = mayReplaceRemark({ opened: '', typed: '喜欢安静', stored: '对精油过敏' })
  await expect.poll(() => openModals().length).toBe(1)
  openModals()[0]!.answer(false)
  expect(await answer).toBe(false)
})
