import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, personOf, signIn, test } from './support/app'

async function scan(page: Page, code: string) {
  await page.getByRole('button', { name: '扫一扫' }).click()
  await page.getByRole('textbox', { name: '编码' }).fill(code)
  await page.keyboard.press('Enter')
  return page.getByRole('dialog', { name: '美团商品核销' })
}

test('a coupon with three uses is redeemed once while the connection breaks, then held for the customer', async ({ page, merchant }) => {
  const code = await controlsAt(merchant.url).sellCoupon({ customer: '13900000011' })
  await signIn(page, personOf(merchant, 'Beautician'))
  const sheet = await scan(page, code)
  await expect(sheet.getByText('最多可用3张')).toBeVisible()
  await expect(sheet.getByText('¥58')).toBeVisible()

  // The coupon is redeemed, but the responses are lost.
  await page.route(/writeOff/, route => route.fetch().then(() => route.abort()), { times: 2 })
  await sheet.getByRole('button', { name: '仅核销' }).click()
  await expect(page.getByText('核销成功')).toBeVisible()
  await expect(sheet).toBeHidden()

  await scan(page, code)
  await expect(sheet.getByText('最多可用2张')).toBeVisible()
  await sheet.getByRole('button', { name: '增加数量' }).click()
  await sheet.getByRole('button', { name: '核销并挂单' }).click()
  await page.getByRole('button', { name: '知道啦' }).click()
  await scan(page, code)
  await expect(page.getByText('该券码已全部核销')).toBeVisible()
})

test('head office chooses a shop; without a matching customer a new one is registered', async ({ page, merchant }) => {
  const code = await controlsAt(merchant.url).sellCoupon({ customer: '13900000011', offer: 'timesCard' })
  await signIn(page, personOf(merchant, 'Head office'))
  const sheet = await scan(page, code)
  await expect(sheet.getByText('¥747')).toBeVisible()
  await sheet.getByRole('button', { name: /核销门店/ }).click()
  await page.getByText('浦东店', { exact: true }).last().click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(sheet.getByText('门店未授权绑定美团')).toBeVisible()
  await sheet.getByRole('button', { name: /核销门店/ }).click()
  await page.getByText('徐汇店', { exact: true }).last().click()
  await page.getByRole('button', { name: '确定' }).click()

  await sheet.locator('.card-customer').first().click()
  await sheet.getByRole('button', { name: '核销并挂单' }).click()
  const form = page.getByRole('dialog', { name: '创建会员' })
  await form.getByRole('textbox', { name: '姓名' }).fill('团购新客')
  await expect(form.getByRole('textbox', { name: '手机' })).toHaveValue('139****0011')
  await form.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('请将手机号补充完整')).toBeVisible()
})
