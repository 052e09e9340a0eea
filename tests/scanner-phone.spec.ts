import { fillSignIn, personOf } from './support/app'
import { expect, getPhone, test } from './support/phone'

test('the phone’s scanner reads codes; cancelling it says nothing', async ({ page, phoneUrl, merchant }) => {
  await page.goto(phoneUrl)
  const { webView, tap } = getPhone(page)
  await fillSignIn(webView, personOf(merchant, 'Beautician'))
  await webView.getByRole('button', { name: '登录', exact: true }).click()
  const scan = webView.getByRole('button', { name: '扫一扫' })
  await scan.click()
  await tap('允许', '取消')
  await page.waitForTimeout(300)
  await expect(webView.getByText('相机已被禁止使用')).toBeHidden()

  await scan.click()
  await tap('Hold before the camera')
  await expect(webView.getByText('舒缓修护精华')).toBeVisible()
})
