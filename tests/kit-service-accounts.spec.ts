/*
 * Checks that choosing an offline service account leads to a login by QR code, after which the
 * account is selected and the dialog closes by itself.
 */
import { expect, openPiece, test } from './support/kit'

test('an offline service account signs in with its phone and is then selected', async ({ page }) => {
  await openPiece(page, 'service-accounts')
  await page.getByRole('button', { name: '徐汇店的客服号' }).click()
  const accounts = page.getByRole('dialog', { name: '切换客服号' })
  await accounts.getByRole('button', { name: '预约专线' }).click()
  await expect(page.getByText('该微信号未在线，请重新登录')).toBeVisible()

  await accounts.getByRole('button', { name: '重新登录' }).click()
  await expect(page.getByAltText('登录二维码')).toBeVisible()
  // The login finishes without any further action in the test, so this waits longer than usual.
  await expect(page.getByText('徐汇店预约专线 ONLINE')).toBeVisible({ timeout: 15_000 })
  await expect(accounts).toBeHidden()
})
