/*
 * Measures opening the form for a service log, both from the list of visits and with the button
 * that leads from a published log to the next one. Two logs are filled in on the way.
 */
import { measureTap } from '../steps/measure.mjs'
import { visit } from '../steps/visit.mjs'

const month = Date.now() - 29 * 86_400_000

export const measure = visit(
  `/_/as/13800000004?to=/#/pagesC/serviceLog/serviceLogFill?startTime_=${month}&endTime_=${Date.now()}`,
  async ({ page }) => {
    const form = page.getByRole('dialog', { name: '填写服务日志' })
    const write = page.getByRole('button', { name: '填写日志' }).first()
    // Publishes the open log and waits for the button to the next one, which the measured tap
    // needs.
    async function fill() {
      await form.getByRole('radio', { name: '疗程中' }).tap()
      await form.getByLabel('护理过程与反馈').fill('下次先做舒缓')
      await form.getByRole('button', { name: '发表日志' }).tap()
      await page.getByRole('button', { name: '下一条' }).waitFor()
      await page.waitForTimeout(1000)
    }
    await write.tap()
    await form.getByRole('button', { name: '更多日志' }).tap()
    await page.getByRole('dialog', { name: '选择日志' }).getByRole('button', { name: '疗程全程记录' }).tap()
    await fill()
    const next = await measureTap(page, page.getByRole('button', { name: '下一条' }), '.full-layer .item')
    await fill()
    await page.getByRole('button', { name: '取消', exact: true }).tap()
    await form.waitFor({ state: 'hidden' })
    await page.waitForTimeout(1000)
    // The form had to be hidden first, or its old items would already match and end the
    // measurement too early.
    const opened = await measureTap(page, write, '.full-layer .item')
    return [
      { name: 'A tap on a visit to its log of 30 items', value: opened, limit: 150 },
      { name: '"下一条" to the log after it', value: next, limit: 100 },
    ]
  },
)
