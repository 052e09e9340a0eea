import { threeFrames, twoFrames, visitPiece } from '../steps/visit.mjs'

export const measure = visitPiece('chat-messages', async ({ page, tap, type, scroll }) => {
  const opened = await tap('打开', '.long-chat [data-key="2000"]')
  const letter = await type('输入消息', '.long-chat textarea')
  const heard = await tap('收到消息', '.long-chat [data-key="2001"]', true)
  const frames = await scroll({ yDistance: 900, speed: 2400 })
  await page.waitForTimeout(300)
  const further = await scroll({ yDistance: 2400, speed: 2400 })
  return [
    { name: 'A tap that opens a chat of 2,000 messages', value: opened, limit: 250 },
    { name: 'A letter typed in that chat', value: letter, limit: 50 },
    { name: 'A message received there', value: heard, limit: 50 },
    { name: 'A frame while the chat scrolls back', value: [...frames, ...further], limit: twoFrames },
    { name: 'The longest frame while the chat scrolls back', value: Math.max(...frames, ...further), limit: threeFrames },
  ]
})
