import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, personOf, signIn, test } from './support/app'

async function openTool(page: Page, title: string) {
  await page.goto('/#/pagesF/conversationAI/index')
  await page.getByRole('button', { name: title }).click()
}

const generate = (page: Page) => page.getByRole('button', { name: '开始智能生成' }).click()
const copyButton = (page: Page) => page.getByRole('button', { name: '复制文案' })

async function giveStars(page: Page, stars: number) {
  const slider = page.getByRole('slider', { name: '评分' }).last()
  const { width, height } = (await slider.boundingBox())!
  await slider.click({ position: { x: (width * (stars - 0.25)) / 5, y: height / 2 } })
}

test('a beautician has a message written twice, copies the first version and rates it', async ({ page, context, merchant }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await signIn(page, personOf(merchant, 'Beautician'))
  await openTool(page, '激活沉睡顾客')
  await generate(page)
  await expect(page.getByText('请填写顾客称呼')).toBeVisible()
  await page.getByRole('textbox', { name: '顾客称呼' }).fill('林小姐的称呼超过十个字')
  await expect(page.getByRole('textbox', { name: '顾客称呼' })).toHaveValue('林小姐的称呼超过十个')
  await page.getByRole('textbox', { name: '顾客称呼' }).fill('<b>林小姐</b>')
  await page.getByRole('radio', { name: '三个月' }).click()
  await generate(page)
  await expect(page.getByRole('button', { name: '文案生成中' })).toBeVisible()
  await expect(page.getByText('<b>林小姐</b>好，好久没见到您了')).toBeVisible()
  await copyButton(page).waitFor()

  await page.getByRole('button', { name: '重新生成' }).click()
  await expect(page.getByText('一切都好吗')).toBeVisible()
  await page.getByRole('button', { name: '上一条' }).click()
  await copyButton(page).click()
  await expect(page.getByText('内容已复制')).toBeVisible()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(
    /^<b>林小姐<\/b>好，好久没见到您了.+\n上次护理到现在已经三个月了/,
  )

  await giveStars(page, 3.5)
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByRole('slider', { name: '评分' })).toHaveAttribute('aria-valuenow', '0')
  await giveStars(page, 3.5)
  await page.getByRole('textbox', { name: '意见或建议' }).fill('语气可以再亲切一点')
  await controlsAt(merchant.url).refuseNext({ path: 'dialogue_evaluate', message: '评价失败' })
  await page.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('评价失败')).toBeVisible()
  await page.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('评价成功！')).toBeVisible()
  await expect(page.getByRole('slider', { name: '评分' })).toBeDisabled()

  await page.getByRole('button', { name: '历史记录' }).click()
  const history = page.getByRole('dialog', { name: '历史记录' })
  await expect(history.getByRole('article')).toHaveCount(2)
  await history.getByRole('button', { name: /一切都好吗/ }).click()
  await giveStars(page, 5)
  await expect(page.getByText('评价成功！')).toBeVisible()
  await page.goBack()
  await history.getByRole('button', { name: '删除' }).last().click()
  await expect(history.getByRole('article')).toHaveCount(1)
  await page.goBack()
  await page.getByRole('button', { name: '下一条' }).click()
  await expect(page.getByRole('slider', { name: '评分' })).toHaveAttribute('aria-valuenow', '5')
})

test('a text is written although responses are lost and the connection breaks', async ({ page, merchant }) => {
  const person = personOf(merchant, 'Adviser')
  await signIn(page, person)
  await openTool(page, '生日祝福')
  await page.getByRole('textbox', { name: '顾客称呼' }).fill('顾小姐')
  await controlsAt(merchant.url).prepareAiText({ mobile: person.mobile, text: `开头${'生日快乐'.repeat(60)}结尾`, speed: 60 })
  // The server starts writing the text, but its responses are lost.
  await page.route(/ai_dialogue/, route => route.fetch().then(() => route.abort()), { times: 2 })
  await generate(page)
  await expect(page.getByText('开头生日快乐')).toBeVisible()

  await page.route(/ai_dialogue/, route => route.abort())
  await expect(page.getByText('网络中断，文案可能不完整')).toBeVisible({ timeout: 20_000 })
  await page.unroute(/ai_dialogue/)
  await page.getByRole('button', { name: '继续加载' }).click()
  await expect(page.getByText('结尾')).toBeVisible()
  await copyButton(page).waitFor()

  await page.getByRole('button', { name: '历史记录' }).click()
  await expect(page.getByRole('article')).toHaveCount(1)
})
