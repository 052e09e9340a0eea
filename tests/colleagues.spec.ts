import type { Locator } from '@playwright/test'
import { expect, openCustomer, personOf, signIn, test } from './support/app'

test('two people edit the same shifts: both changes are kept, and none reaches another shift', async ({ page, merchant, browser }) => {
  const other = await (await browser.newContext({ ...test.info().project.use, baseURL: merchant.url })).newPage()
  const saved = (on: typeof page) => expect(on.getByRole('status').filter({ hasText: '班次设置成功' })).toBeVisible()
  const shift = (on: typeof page, name: string) =>
    on.locator('.shift-settings section').filter({ has: on.getByRole('button', { name: `删除${name}` }) })
  const openSettings = (on: typeof page) => on.evaluate(() => (location.hash = '#/pagesD/attendance/setClass/index?currentShopId=11'))

  await signIn(page, personOf(merchant, 'Shop owner'))
  await openSettings(page)
  for (const name of ['甲班', '乙班']) {
    await page.getByRole('button', { name: '添加班次' }).click()
    const added = page.locator('.shift-settings section').last()
    await added.getByRole('textbox').fill(name)
    await added.getByRole('button', { name: /班次时间/ }).click()
    await page.getByRole('dialog').getByText('确定').click()
  }
  await page.getByRole('button', { name: '确认保存' }).click()
  await saved(page)
  await page.waitForURL(/dashboard/)
  await openSettings(page)
  await signIn(other, personOf(merchant, 'Head office'))
  await openSettings(other)

  // The owner edits the last shift while head office deletes the one before it.
  await shift(page, '乙班')
    .getByRole('button', { name: /打卡时间段设置/ })
    .click()
  await other.getByRole('button', { name: '删除甲班' }).click()
  await other.getByRole('button', { name: '删除', exact: true }).click()
  await expect(shift(page, '甲班')).toHaveCount(0)
  await page.getByRole('button', { name: '确认保存' }).last().click()
  await saved(page)
  await expect(shift(other, '乙班')).toContainText('04:00 ~ 次日 03:50')
  await expect(page.getByText('04:00 ~ 次日 03:50')).toHaveCount(1)

  // Both change the same shift.
  await shift(other, '乙班').getByRole('textbox').fill('周末班')
  await shift(page, '乙班')
    .getByRole('button', { name: /班次时间/ })
    .click()
  await page.getByRole('dialog').getByText('确定').click()
  await page.getByRole('button', { name: '确认保存' }).click()
  await saved(page)
  await expect(shift(other, '周末班')).toContainText('默认')
  await other.getByRole('button', { name: '确认保存' }).click()
  await saved(other)

  // The question stays with its page.
  await openSettings(page)
  await page.getByRole('button', { name: '删除周末班' }).click()
  const question = page.getByText('确认删除班次“周末班”吗？')
  await expect(question).toBeVisible()
  await page.evaluate(() => (location.hash = '#/pagesA/member/memberList'))
  await expect(page.getByRole('heading', { name: '顾客列表' })).toBeVisible()
  await expect(question).toBeHidden()
  await page.getByRole('button', { name: '返回' }).last().click()
  await page.getByRole('button', { name: '删除', exact: true }).click()
  await expect(shift(page, '周末班')).toHaveCount(0)
})

test('a late response to a save closes only its own page, and its question waits there', async ({ page, merchant }) => {
  /** Starts a save, types on another page before the response arrives, and goes back. */
  async function typeElsewhereDuring(save: Locator, path: RegExp) {
    let answer = () => {}
    await page.route(path, async route => {
      const response = await route.fetch()
      await new Promise<void>(resolve => (answer = resolve))
      await route.fulfill({ response })
    })
    const [request] = await Promise.all([page.waitForRequest(path), save.click()])
    await page.evaluate(() => (location.hash = '#/pagesA/member/memberSchema?openAdd=true'))
    const remark = page.getByRole('dialog', { name: '创建会员' }).getByRole('textbox').last()
    await remark.fill('喜欢安静')
    answer()
    await (await request.response())!.finished()
    await page.evaluate(() => new Promise(resolve => setTimeout(resolve, 300)))
    await expect(page.getByRole('alertdialog')).toBeHidden()
    await expect(remark).toHaveValue('喜欢安静')
    await page.goBack()
    await page.getByRole('button', { name: '离开' }).click()
    await expect(remark).toBeHidden()
    await page.unroute(path)
  }

  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.evaluate(() => (location.hash = '#/pagesD/attendance/setClass/index?currentShopId=11'))
  await page.locator('.shift-settings section').last().getByRole('textbox').fill('夜班')
  await typeElsewhereDuring(page.getByRole('button', { name: '确认保存' }), /shift_config\?requestId/)

  await page.locator('.todo-section').getByText('更多').click()
  await page.locator('[role=listitem] .todo-row button.text').first().click()
  await page.getByRole('button', { name: '完成该事项' }).click()
  await page.getByRole('textbox', { name: '内容' }).fill('约了周五下午')
  await typeElsewhereDuring(page.getByRole('button', { name: '保存' }), /action\/\d+\?.*is_patch/)
  await expect(page.getByRole('alertdialog')).toContainText('是否继续完成')
})

test('a customer’s remark that a colleague has just changed isn’t replaced without a question', async ({ page, merchant, browser }) => {
  const other = await (await browser.newContext({ ...test.info().project.use, baseURL: merchant.url })).newPage()
  const text = (on: typeof page) => on.getByRole('dialog', { name: '修改备注' }).getByRole('textbox')
  const save = (on: typeof page) => on.getByRole('dialog', { name: '修改备注' }).getByRole('button', { name: '保存' }).last().click()
  for (const [phone, title] of [
    [page, 'Adviser'],
    [other, 'Shop owner'],
  ] as const) {
    await signIn(phone, personOf(merchant, title))
    await openCustomer(phone, '13900000013')
    await phone.locator('button.remark').click()
    await expect(text(phone)).toBeFocused()
  }
  // An editor in which nothing was typed shows the colleague's remark, which can then be replaced without a question.
  await text(other).fill('对精油过敏')
  await save(other)
  await expect(text(page)).toHaveValue('对精油过敏')
  await text(page).fill('喜欢安静')
  await save(page)
  await expect(text(page)).toBeHidden()

  for (const phone of [page, other]) await phone.locator('button.remark', { hasText: '喜欢安静' }).click()
  await text(page).fill('喜欢坐窗边')
  await text(other).fill('已怀孕，不做光电')
  await save(other)
  await expect(text(other)).toBeHidden()
  await save(page)
  await expect(page.getByRole('alertdialog')).toContainText('已怀孕，不做光电')
  await page.getByRole('button', { name: '继续编辑' }).click()
  await text(page).press('End')
  await text(page).pressSequentially('。已怀孕，不做光电')
  await save(page)
  await expect(other.locator('button.remark')).toHaveText('喜欢坐窗边。已怀孕，不做光电')
})

test('neither is the remark of a to-do', async ({ page, merchant, browser }) => {
  const other = await (await browser.newContext({ ...test.info().project.use, baseURL: merchant.url })).newPage()
  const editor = (on: typeof page) => on.getByRole('dialog', { name: /备注$/ })
  const save = (on: typeof page) => editor(on).getByRole('button', { name: '保存' }).click()
  for (const [phone, title] of [
    [page, 'Adviser'],
    [other, 'Shop owner'],
  ] as const) {
    await signIn(phone, personOf(merchant, title))
    await openCustomer(phone, '13900000011')
    await phone.locator('section', { hasText: '待办事项' }).getByRole('listitem').getByText('电话').click()
    await phone.getByRole('button', { name: /备注/ }).last().click()
    await editor(phone)
      .getByRole('textbox')
      .fill(title === 'Adviser' ? '问周六几点到' : '周六出差，改约周日')
  }
  await save(other)
  await expect(editor(other)).toHaveCount(0)
  await save(page)
  await expect(page.getByRole('alertdialog')).toContainText('周六出差，改约周日')
  await page.getByRole('button', { name: '替换' }).click()
  await expect(other.getByRole('button', { name: /备注/ }).last()).toContainText('问周六几点到')
})
