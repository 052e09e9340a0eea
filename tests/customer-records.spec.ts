import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, openCustomer, personOf, signIn, test } from './support/app'

/** 顾清扬 has one record of each kind. */
const mobile = '13900000011'

async function choose(page: Page, kind: string) {
  await page.getByRole('tab', { name: '流水' }).click()
  await page.getByRole('dialog').getByText(kind).click()
  await expect(page.getByRole('heading', { name: kind })).toBeVisible()
}

test('an adviser views a customer’s purchases, debt payments and coupons', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await openCustomer(page, mobile)
  await controlsAt(merchant.url).refuseNext({ path: '/consume_flow', message: '系统繁忙，请稍后再试' })
  await page.getByRole('tab', { name: '流水' }).click()
  await expect(page.getByRole('alert')).toContainText('系统繁忙，请稍后再试')
  await page.getByRole('button', { name: '重试' }).click()
  const bill = page.getByRole('dialog', { name: '单据明细' })

  await test.step('a purchase and its bill', async () => {
    await page.getByRole('button', { name: /^光子\s*x5/ }).click()
    await expect(bill).toContainText('¥4,160')
    await page.goBack()
    await expect(bill).toBeHidden()
  })
  await test.step('a debt and its repayments', async () => {
    await page.getByRole('tab', { name: '资料' }).click()
    await page.getByRole('button', { name: '有欠款' }).click()
    await expect(page.getByRole('heading', { name: '欠还款记录' })).toBeVisible()
    await expect(page.getByRole('button', { name: /^提拉\s*购买/ })).toContainText('¥1,200')
    await page.getByRole('button', { name: '还款记录', exact: true }).click()
    const repayments = page.getByRole('dialog', { name: '还款记录' })
    await expect(repayments.getByRole('button', { name: /^还款/ })).toContainText([/还款 ¥300.*¥1,200/, /还款 ¥500.*¥1,500/])
    await repayments.getByRole('button', { name: /^还款/ }).first().click()
    await expect(bill).toBeVisible()
    await page.goBack()
    await expect(bill).toBeHidden()
    await expect(repayments).toBeVisible()
    await page.goBack()
    await expect(repayments).toBeHidden()
    await expect(page.getByText('共欠 ¥2,000')).toBeVisible()
  })
  await test.step('the rules of a coupon', async () => {
    await choose(page, '优惠券记录')
    await page
      .getByRole('button', { name: /规则：指定项目可用/, disabled: false })
      .first()
      .click()
    const rules = page.getByRole('dialog', { name: '使用规则' })
    await expect(rules).toContainText('1.指定项目可用（深层补水护理、小气泡清洁）')
    await rules.getByRole('button', { name: '确定' }).click()
    await expect(rules).toBeHidden()
  })
})
