import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, personOf, test } from './support/app'

const records = 2
const openRecords = ({ mobile }: { mobile: string }, id?: number) =>
  `/_/as/${mobile}?to=/#/pagesC/memberDetail/index?customerMessage=${encodeURIComponent(JSON.stringify({ id, selectTab: records }))}`

async function choose(page: Page, kind: string) {
  await page.getByText('流水', { exact: true }).click()
  await page.getByRole('dialog').getByText(kind).click()
  await expect(page.getByRole('heading', { name: kind })).toBeVisible()
}

test('an adviser reads what a customer has bought, and how she has paid what she owed', async ({ page, merchant }) => {
  const adviser = personOf(merchant, 'Adviser')
  const controls = controlsAt(merchant.url)
  const customer = (await controls.sampleCustomers(adviser)).分次还款
  await controls.refuseNext({ path: '/consume_flow', message: '系统繁忙，请稍后再试' })
  await page.goto(openRecords(adviser, customer))
  await expect(page.getByRole('alert')).toContainText('系统繁忙，请稍后再试')
  await page.getByRole('button', { name: '重试' }).click()

  const bill = page.getByRole('dialog', { name: '单据明细' })
  await test.step('a purchase and its bill', async () => {
    const purchase = page.getByRole('listitem').last().getByRole('button')
    const amount = (await purchase.innerText()).match(/¥[\d,.]+/)![0]
    await purchase.click()
    await expect(bill).toContainText(amount)
    await page.goBack()
    await expect(bill).toBeHidden()
  })
  await test.step('a debt, its repayments and the way back', async () => {
    await choose(page, '欠还款记录')
    const repayments = page.getByRole('dialog', { name: '还款记录' })
    await page.getByRole('button', { name: '还款记录' }).last().click()
    await expect(repayments.getByRole('button', { name: /^还款 ¥/ })).not.toHaveCount(0)
    await repayments.getByRole('button', { name: /^还款 ¥/ }).first().click()
    await expect(bill).toBeVisible()
    await page.goBack()
    await expect(bill).toBeHidden()
    await expect(repayments).toBeVisible()
    await page.goBack()
    await expect(repayments).toBeHidden()
    await expect(page.getByText(/^共欠 ¥/).first()).toBeVisible()
  })
})

test('a beautician reads the rules of a coupon that a customer holds', async ({ page, merchant }) => {
  const beautician = personOf(merchant, 'Beautician')
  await page.goto(openRecords(beautician, (await controlsAt(merchant.url).sampleCustomers(beautician)).优惠券))
  await choose(page, '优惠券记录')
  await page.getByRole('button', { name: /^规则：指定项目可用/, disabled: false }).first().click()
  const rules = page.getByRole('dialog', { name: '使用规则' })
  await expect(rules).toContainText('1.指定项目可用（深层补水护理、小气泡清洁）')
  await rules.getByRole('button', { name: '确定' }).click()
  await expect(rules).toBeHidden()
})
