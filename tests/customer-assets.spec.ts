import { expect, personOf, signIn, test } from './support/app'

test('an owner views a member’s assets, adds a note to a card, finds the bill of a use, and restores a deleted card', async ({
  page,
  merchant,
}) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.getByText('顾客', { exact: true }).first().click()
  await page.getByRole('button', { name: '档案号 / 手机号 / 姓名' }).click()
  const search = page.getByRole('dialog', { name: '查找顾客' })
  await search.getByRole('textbox').fill('顾清扬')
  await search.getByRole('textbox').press('Enter')
  await page.getByRole('dialog', { name: '搜索结果' }).getByRole('button', { name: '顾清扬' }).click()
  await page.getByRole('tab', { name: '资产' }).click()
  const things = page.locator('.assets article')
  const gold = things.filter({ hasText: '金卡' })

  await test.step('cards', async () => {
    await expect(gold).toContainText('卡金¥3,113')
    await gold.getByRole('button', { name: '更多' }).click()
    await page.getByRole('button', { name: '编辑备注' }).click()
    await page.getByRole('textbox').last().fill('女儿也可以用这张卡')
    await page.getByRole('button', { name: '保存' }).last().click()
    await expect(gold).toContainText('女儿也可以用这张卡')
  })
  await test.step('packages', async () => {
    await page.getByRole('button', { name: '套餐', exact: true }).click()
    const course = things.filter({ hasText: '紧致提拉护理' })
    await expect(course).toContainText('共 10次/8 次')
    await course.getByRole('button', { name: '更多' }).click()
    await page.getByRole('button', { name: '消耗记录' }).click()
    const changes = page.getByRole('dialog', { name: '消耗记录' }).getByRole('listitem')
    await expect(changes).toContainText(['余8次', '余9次', '余10次'])
    await changes.first().getByRole('button').click()
    await expect(page.getByRole('dialog', { name: '单据明细' })).toContainText('紧致提拉护理')
    await page.goBack()
    await expect(page.getByRole('dialog', { name: '单据明细' })).toBeHidden()
    await page.goBack()
    await expect(page.getByRole('dialog')).toHaveCount(0)
  })
  await test.step('restore a deleted card', async () => {
    await page.getByRole('button', { name: '会员卡', exact: true }).click()
    await page.getByRole('button', { name: '已删除' }).click()
    await expect(things).toContainText(['¥420'])
    await things.getByRole('button', { name: '更多' }).click()
    await page.getByRole('button', { name: '恢复会员卡' }).click()
    await page.getByRole('button', { name: '确定' }).click()
    await expect(gold).toBeVisible()
    await expect(things.filter({ hasText: '¥420' })).not.toContainText('已删')
  })
})
