import { controlsAt } from '../merchant/controls/remote'
import { expect, openPiece, test } from './support/kit'

test('a bill shows how a debt was paid, and loads after a retry', async ({ page, merchant }) => {
  await openPiece(page, 'bill')
  await controlsAt(merchant.url).failNext({ path: '/bill/' })
  await page.getByRole('button', { name: '分次还款', exact: true }).tap()
  const bill = page.getByRole('dialog', { name: '单据明细' })
  await bill.getByRole('button', { name: '重试' }).tap()
  await expect(bill.getByText('消费总额')).toBeVisible()

  await bill.getByRole('button', { name: /已清|欠/ }).tap()
  const steps = page.getByRole('dialog', { name: '还款详情' })
  await expect(steps.getByRole('listitem').nth(1)).toHaveText(/^还款.*¥\d+/)
  await page.goBack()
  await expect(steps).toBeHidden()
  await page.goBack()
  await expect(bill).toBeHidden()
})
