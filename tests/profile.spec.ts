import type { Page } from '@playwright/test'
import { expect, personOf, signIn, test } from './support/app'
import { drawLine } from './support/pointer'

async function sign(page: Page) {
  await page
    .getByRole('button', { name: /(点击|重新)签字/ })
    .first()
    .click()
  const pad = page.getByRole('dialog', { name: '请签字' })
  await drawLine(page, pad.locator('canvas'), [0.3, 0.3], [0.6, 0.6])
  await pad.getByRole('button', { name: '确认' }).click()
  await expect(pad).toBeHidden()
}

async function mark(page: Page, picture: string) {
  await page.getByRole('button', { name: picture }).click()
  const editor = page.getByRole('dialog', { name: '图片标注' })
  await drawLine(page, editor.locator('.konvajs-content'), [0.3, 0.3], [0.6, 0.6])
  await editor.getByRole('button', { name: '保存' }).click()
  await expect(editor).toBeHidden()
}

test('an employee and the customer fill in the same form, with a signature and marked pictures', async ({ page, merchant, browser }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  await page.getByText('顾客', { exact: true }).first().click()
  await page.getByRole('button', { name: '档案号 / 手机号 / 姓名' }).click()
  const search = page.getByRole('dialog', { name: '查找顾客' })
  await search.getByRole('textbox').fill('13900000011')
  await search.getByRole('textbox').press('Enter')
  await page.getByRole('dialog', { name: '搜索结果' }).getByRole('button', { name: '顾清扬' }).first().click()
  const open = page.getByRole('button', { name: '档案完成度' })
  await open.click()
  const archive = page.getByRole('dialog', { name: '详细档案' })
  const marked = archive.getByRole('img', { name: '重点部位标记' })

  await test.step('an employee marks the face, and the customer signs', async () => {
    await archive.getByRole('button', { name: '编辑肌肤档案' }).click()
    const form = page.getByRole('dialog', { name: '肌肤档案' })
    await form.getByRole('radio', { name: '混合性' }).setChecked(true)
    await form.getByRole('checkbox', { name: '泛红敏感' }).setChecked(true)
    await form.getByRole('radio', { name: '有', exact: true }).click()
    await mark(page, '标记图片1')
    await sign(page)
    await form.getByRole('button', { name: '确定' }).click()
    await expect(form).toBeHidden()
    await expect(archive.getByRole('img', { name: '签名' })).toBeVisible()
    await expect(marked).toHaveCount(2)
  })
  const pictures = () => marked.evaluateAll((images: HTMLImageElement[]) => images.map(({ src }) => src))
  const [face] = await pictures()

  await archive.getByRole('button', { name: '编辑肌肤档案' }).click()
  await test.step('the customer continues without an account', async () => {
    const context = await browser.newContext({ baseURL: merchant.url })
    const customerPage = await context.newPage()
    await customerPage.goto('/_/profile?form=1')
    await expect(customerPage.getByRole('radio', { name: '混合性' })).toBeChecked()
    await customerPage.getByLabel('过敏原').fill('花粉')
    await mark(customerPage, '标记图片2')
    await sign(customerPage)
    await customerPage.getByRole('button', { name: '确定' }).click()
    await expect(customerPage.getByText('可以关闭此页面了')).toBeVisible()
    await customerPage.goBack()
    await expect(customerPage.getByText('可以关闭此页面了')).toBeVisible()
    await context.close()
  })

  await test.step('the form that an employee has opened before shows both changes', async () => {
    await expect(page.getByLabel('过敏原')).toHaveValue('花粉')
    await page.goBack()
    await expect(archive.getByText('花粉')).toBeVisible()
    const [first, second] = await pictures()
    expect(first).toBe(face)
    expect(second).toContain('/upload/')
  })
})
