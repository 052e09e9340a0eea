import { controlsAt } from '../merchant/controls/remote'
import { expect, personOf, signIn, test } from './support/app'

// In the small set, the adviser has no customer for some of the applications.
test.use({ demoSize: 'large' })

test('applications of an adviser are decided from the notification, and the adviser sees the result', async ({
  page,
  browser,
  merchant,
}) => {
  const [owner, adviser] = [personOf(merchant, 'Shop owner'), personOf(merchant, 'Adviser')]
  const controls = controlsAt(merchant.url)
  const context = await browser.newContext({ baseURL: merchant.url })
  const advisersPage = await context.newPage()
  await signIn(advisersPage, adviser)
  const ids = []
  for (const code of ['LS103', 'GK1111', 'SY117'] as const) ids.push(await controls.applyFor({ mobile: adviser.mobile, code }))

  await signIn(page, owner)
  await page.evaluate(id => {
    const extra = { module: 'APPROVAL', ext: { type: 'APPROVAL', userAuthorityRecordId: id } }
    document.dispatchEvent(Object.assign(new Event('receivenotification'), { data: { from: 1, extra } }))
  }, ids[0])
  await expect(page.getByRole('heading', { name: `${adviser.name}的【支付流水退款】操作申请` })).toBeVisible()
  await expect(page.getByText('退款金额')).toBeVisible()

  await page.route(/user_authority_action\?requestId/, route => route.fetch().then(() => route.abort()), { times: 2 })
  await page.getByRole('button', { name: '同意' }).click()
  await expect(page.getByText(/^已同意/)).toBeVisible()

  await page.getByRole('button', { name: '全部' }).click()
  const card = (name: string) =>
    page
      .locator('.approvals .list-card')
      .filter({ hasText: `${adviser.name}的【${name}】` })
      .first()
  await expect(page.getByText('审批待办')).toBeVisible()
  await card('换项目').getByRole('button', { name: '拒绝' }).click()
  await expect(page.getByText('已拒绝')).toBeVisible()
  await page.getByRole('button', { name: '批量' }).click()
  await card('抹欠款').locator('label, .a-checkbox').first().click()
  await page.locator('.page-foot').getByRole('button', { name: '同意' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: '同意' }).click()
  await expect(page.getByText('已同意')).toBeVisible()

  await advisersPage.goto('/#/pagesG/approve/approveList')
  await advisersPage.getByRole('button', { name: '待处理' }).click()
  await advisersPage.getByRole('dialog').getByRole('button', { name: '已发起' }).click()
  const own = (name: string) =>
    advisersPage
      .locator('.approvals .list-card')
      .filter({ hasText: `你的【${name}】` })
      .first()
  await expect(own('支付流水退款')).toContainText('审批通过')
  await expect(own('换项目')).toContainText('审批拒绝')
  await expect(own('抹欠款')).toContainText('审批通过')
  await context.close()
})
