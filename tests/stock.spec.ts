import { expect, personOf, signIn, test } from './support/app'

test('an owner opens the notifications about stock', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.locator('.push-section').getByText('更多').click()
  // Lists the notifications that have been opened, too.
  await page.getByRole('button', { name: /^状态/ }).click()
  await page.getByRole('dialog').getByText('全部', { exact: true }).click()
  const open = (text: string) => page.locator('.activity .row').filter({ hasText: text }).getByRole('button').click()
  const fact = (label: string) => page.locator('.info-row').filter({ hasText: label })
  const rows = page.locator('.stock-notice tbody tr')

  await page.route(/transfer_stock_bill/, route => route.abort())
  await open('要货单已提交')
  await expect(page.getByRole('heading', { name: '库存' })).toBeVisible()
  const retry = page.getByRole('button', { name: '重试' })
  await retry.waitFor()
  await page.unroute(/transfer_stock_bill/)
  await retry.click()
  await expect(fact('要货门店：')).toContainText('徐汇店')
  await expect(rows).toHaveCount(5)
  const subtotals = await rows.locator('td:last-child').allInnerTexts()
  const total = subtotals.reduce((sum, text) => sum + Number(text.replace(/[¥,]/g, '')), 0)
  await expect(fact('合计金额：')).toContainText(`¥${total.toLocaleString('zh-CN')}`)
  await page.goBack()

  await page.route(/transfer_stock_bill/, route => route.fulfill({ json: { code: 'SUCCESS', content: { no: 'YH1' } } }), { times: 1 })
  await open('要货单已提交')
  await expect(fact('单号:')).toContainText('YH1')
  await expect(fact('合计金额：')).toContainText('¥0')
  await page.goBack()

  for (const [text, state, count] of [
    ['种产品即将过期', /\d天后过期/, 3],
    ['种产品已过期', /已过期\d天/, 3],
  ] as const) {
    await open(text)
    await expect(fact('过期时间:')).toContainText(state)
    await expect(fact('过期数量:')).toContainText(String(count))
    await expect(rows).toHaveCount(count)
    await expect(rows.first()).toContainText('护肤品')
    await page.goBack()
  }
})
