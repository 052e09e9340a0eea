import { expect, personOf, signIn, test } from './support/app'
import { openBesideChat } from './support/wecom'

test('an adviser links an unknown contact to a customer and edits the notes without losing the second mobile number', async ({
  page,
  merchant,
}) => {
  const { app } = await openBesideChat(page, merchant, personOf(merchant, 'Adviser'))
  await expect(app.getByText('已绑定 顾清扬')).toBeVisible()
  await app.getByRole('button', { name: '编辑' }).first().click()
  const editor = app.getByRole('dialog', { name: '修改备注和描述' })
  await editor.getByLabel('电话').fill('13700000000')
  const sent = page.waitForRequest(request => request.url().includes('is_patch'))
  await editor.getByRole('button', { name: '保存' }).click()
  expect((await sent).postDataJSON().userCustomerRemark).toMatchObject({
    remark: '顾清扬 徐汇',
    remarkMobiles: ['13700000000', '13611112222'],
  })
  await expect(editor).toBeHidden()
  await expect(app.getByText('13700000000')).toBeVisible()

  await page
    .getByRole('button', { name: /not linked$/ })
    .first()
    .click()
  await app.getByRole('button', { name: '一键绑定' }).click()
  const finder = app.getByRole('dialog', { name: '绑定顾客' })
  await finder.getByRole('textbox').fill('13900000013')
  await finder.getByRole('textbox').press('Enter')
  const results = app.getByRole('dialog', { name: '搜索结果' })
  await results.getByText('江映雪').click()
  await results.getByRole('button', { name: '绑定' }).click()
  await expect(app.getByText('已绑定 江映雪')).toBeVisible()
  await expect(app.getByRole('heading', { name: '顾客动态' })).toBeVisible()
})

test('a client that doesn’t answer, a group and a page outside WeCom are explained', async ({ page, merchant }) => {
  const { app } = await openBesideChat(page, merchant, personOf(merchant, 'Beautician'))
  await expect(app.getByRole('heading', { name: '备注与描述' })).toBeVisible()
  await page.getByLabel('The client').selectOption('never answers')
  await page
    .getByRole('button', { name: /linked to/ })
    .nth(1)
    .click()
  await expect(app.getByText('企业微信没有响应，请重试')).toBeVisible({ timeout: 20_000 })
  await page.getByLabel('The client').selectOption('answers at once')
  await app.getByRole('button', { name: '重试' }).click()
  await expect(app.getByRole('heading', { name: '备注与描述' })).toBeVisible()
  await page.getByRole('button', { name: /group$/ }).click()
  await expect(app.getByText('群聊暂不支持客户画像')).toBeVisible()

  await signIn(page, personOf(merchant, 'Beautician'))
  await page.goto('/#/pagesB/sidePages/portrayal')
  await expect(page.getByText('请在企业微信中打开')).toBeVisible()
})

test('head office registers a contact as a customer of a shop', async ({ page, merchant }) => {
  const { app } = await openBesideChat(page, merchant, personOf(merchant, 'Head office'), '创建会员')
  await expect(app.getByText('该顾客将在徐汇店建档')).toBeVisible()
  await app.getByRole('textbox', { name: '手机' }).fill('13700000321')
  for (const placeholder of ['请选择部门', '请选择顾客来源']) {
    await app.getByText(placeholder).click()
    await app.getByRole('button', { name: '确定' }).click()
  }
  await app.getByRole('button', { name: '保存' }).click()
  await expect(app.getByText(/未分配员工.*徐汇店/)).toBeVisible()
})

test('a shop owner opens the unlinked contacts from home', async ({ page, merchant }) => {
  const { app } = await openBesideChat(page, merchant, personOf(merchant, 'Shop owner'), '首页')
  const unlinked = app.getByRole('button', { name: /未绑定/ })
  await expect(unlinked).toContainText(/\d/)
  const count = (await unlinked.innerText()).replace(/\D/g, '')
  await unlinked.click()
  await expect(app.getByText(`您有${count}位微信联系人未绑定`)).toBeVisible()
  await app.getByRole('button', { name: '徐汇店' }).click()
  await app.getByText('我的好友').last().click()
  await expect(app.getByRole('heading', { name: '我的好友' })).toBeVisible()
})

test('an adviser copies the number of a customer to add', async ({ page, context, merchant }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  const { app } = await openBesideChat(page, merchant, personOf(merchant, 'Adviser'), '添加客户')
  const waiting = app.getByRole('button', { name: /^待通过/ }).or(app.getByRole('tab', { name: /^待通过/ }))
  await expect(waiting).toContainText(/\d/)
  const before = Number((await waiting.innerText()).replace(/\D/g, ''))
  await app.getByRole('button', { name: '复制号码' }).first().click()
  await expect(page.getByLabel('Messages')).toContainText('navigateToAddCustomer')
  await expect(waiting).toContainText(String(before + 1))
})
