import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import type { Merchant } from '../tools/steps/merchant.mjs'
import { expect, personOf, signIn, test } from './support/app'
import { slideCaptcha } from './support/captcha'

const earnings = '/#/pagesG/profit/index?tabName=profitBill'
const balance = async (page: Page) => Math.round(100 * Number((await page.locator('.balance .num').innerText()).replace(/[¥,\s]/g, '')))

/** Fills in the amount and solves the captcha. Returns the code of the text message. */
async function requestPayout(page: Page, merchant: Merchant, mobile: string, amount: string) {
  await page.getByRole('textbox', { name: '提现金额' }).fill(amount)
  const captcha = page.waitForResponse(/captcha\/get/)
  await page.getByRole('button', { name: '确认提现' }).click()
  const { content } = await (await captcha).json()
  await slideCaptcha(page, merchant, content.token)
  await page.getByText(`我们向您注册的手机号${mobile}发送了一个验证码`).waitFor()
  return (await controlsAt(merchant.url).readSms({ mobile }))!
}

test('a payout whose response is lost is made once, also after a double tap, and every page shows it', async ({ page, merchant }) => {
  const controls = controlsAt(merchant.url)
  const beautician = personOf(merchant, 'Beautician')
  await controls.setWallet({ mobile: beautician.mobile, ms: 6000, fails: true })
  await signIn(page, beautician)
  await page.goto(earnings)
  await expect(page.locator('.balance .num')).toHaveText(/\d/)
  const before = await balance(page)
  await page.getByRole('button', { name: '提现', exact: true }).click()
  const field = page.getByRole('textbox', { name: '提现金额' })
  await field.fill('9999')
  await field.blur()
  await expect(field).toHaveValue(String(Math.min(before, 50_000) / 100))

  await controls.loseNext({ path: 'sms_code' })
  const code = await requestPayout(page, merchant, beautician.mobile, '12.05')
  const dialog = page.getByRole('dialog', { name: '安全验证' })
  const withdraw = dialog.getByRole('button', { name: '提现' })
  await withdraw.click()
  await expect(page.getByText('请检查验证码')).toBeVisible()
  await dialog.getByRole('textbox').fill(code)
  await controls.loseNext({ path: 'user_profit_withdraw' })
  await withdraw.dblclick()
  await expect(page.getByText('提现申请已提交')).toBeVisible()
  await expect(page.locator('.done')).toContainText('¥12.05')
  await page.getByRole('button', { name: '返回' }).last().click()

  await expect.poll(() => balance(page)).toBe(before - 1205)
  const payouts = page.locator('.earning-row', { hasText: '12.05' })
  await expect(payouts).toHaveCount(1)
  await expect(payouts).toContainText('提现中')
  // The wallet refuses the payout, and the amount comes back.
  await expect(payouts).toContainText('提现失败', { timeout: 10_000 })
  await expect.poll(() => balance(page)).toBe(before)
})

test('a wrong code pays nothing; without a linked WeChat account, the mini program opens', async ({ page, merchant }) => {
  const controls = controlsAt(merchant.url)
  const beautician = personOf(merchant, 'Beautician')
  await signIn(page, beautician)
  await page.goto(earnings)
  await expect(page.locator('.balance .num')).toHaveText(/\d/)
  const before = await balance(page)
  await page.getByRole('button', { name: '提现', exact: true }).click()
  const code = await requestPayout(page, merchant, beautician.mobile, '5')
  const dialog = page.getByRole('dialog', { name: '安全验证' })
  await dialog.getByRole('textbox').fill(code === '1234' ? '4321' : '1234')
  await dialog.getByRole('button', { name: '提现' }).click()
  await expect(page.getByText('验证码不正确或已过期')).toBeVisible()
  await expect(dialog.getByRole('textbox')).toHaveValue('')
  await dialog.getByRole('button', { name: '取消' }).click()
  await page.goBack()
  expect(await balance(page)).toBe(before)

  await controls.linkWechat({ ...beautician, isLinked: false })
  const opened = page.context().waitForEvent('page')
  await page.getByRole('button', { name: '提现', exact: true }).click()
  await expect((await opened).getByText('微信已绑定')).toBeVisible()
  await (await opened).close()
  await page.getByRole('button', { name: '提现', exact: true }).click()
  await expect(page.getByText('更改提现微信')).toBeVisible()
})
