import { measureFrames, measureSlowed } from '../steps/measure.mjs'
import { visit } from '../steps/visit.mjs'

const text = '天冷了，护理后记得多喝温水、做好防晒，下次到店我给您备一杯热姜茶。\n'.repeat(60).slice(0, 2000)

/** The text grows in this number of steps, one per second. */
const updates = 5

export const measure = visit('/_/as/13800000004', async ({ page }) => {
  await page.waitForURL(/dashboard/)
  await page.request.post('/_/prepareAiText', { data: { mobile: '13800000004', text, speed: text.length / updates } })
  await page.goto('/#/pagesF/conversationAI/index')
  await page.getByRole('button', { name: '生日祝福' }).tap()
  await page.getByRole('textbox', { name: '顾客称呼' }).fill('顾小姐')
  await page.waitForTimeout(1000)
  await page.getByRole('button', { name: '开始智能生成' }).tap()
  await page.getByText('天冷了').first().waitFor()
  // Waits for a fixed time, because looking for an element would use more processor time than the updates.
  const frames = await measureSlowed(page, () => measureFrames(page, () => page.waitForTimeout(updates * 1000)))
  return [{ name: 'An update of a growing text of 2,000 characters', value: frames.toSorted((a, b) => b - a).slice(0, updates), limit: 50 }]
})
