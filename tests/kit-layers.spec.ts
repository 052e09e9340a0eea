/*
 * Drives pieces of the kit that open dialogs, sheets and tooltips, and checks how these layers
 * stack, close, and give the focus back. Each test opens its own piece with openPiece and then
 * works through accessible names, so a renamed button or dialog breaks the lookup. Several checks
 * have no assertion of their own: Playwright clicks a button only once nothing covers it, so a
 * successful click shows that its layer is on top.
 */
import { expect, openPiece, test } from './support/kit'

test('Escape and going back close the topmost layer only, and the focus returns to its button', async ({ page }) => {
  await openPiece(page, 'combined')
  await page.getByRole('button', { name: '新增跟进' }).click()
  const form = page.getByRole('dialog', { name: '新增跟进' })
  // Each key is part of the name of a button in the form, and each value is the title of the layer
  // it opens. The titles are matched exactly, because a dialog with a longer title could match as
  // well.
  const fields = { 日期: '选择日期', 时间: '选择时间', 员工: '选择员工', 备注: '备注', 水单: '单据明细', 说明: '说明', 图片1: /图片1/ }
  for (const [name, title] of Object.entries(fields)) {
    const field = form.getByRole('button', { name }).first()
    const layer = page.getByRole('dialog', { name: title, exact: true })
    // These are functions, so that nothing is closed until the layer is open. Each field is opened
    // twice, once for each way of closing.
    for (const close of [() => page.keyboard.press('Escape'), () => page.goBack()]) {
      await field.click()
      // The focus has to move into the layer first. Otherwise the button could still have it from
      // the click, and the last check of the round would prove nothing.
      await expect.poll(() => layer.evaluate(element => element.matches(':focus-within'))).toBe(true)
      await close()
      await expect(layer).toBeHidden()
      await expect(field).toBeFocused()
    }
  }
  // Eight fields opened twice make sixteen closed layers. If one of them had left an entry in the
  // history, this single step back would not close the form.
  await page.goBack()
  await expect(form).toBeHidden()
  await expect(page).toHaveURL(/combined/)
})

test('a sheet opened from a dialog is above it, wherever it is in the template', async ({ page }) => {
  await openPiece(page, 'combined')
  await page.getByRole('button', { name: '改期' }).click()
  await page.getByRole('button', { name: '选择日期' }).click()
  // Not the first day, because it can be today, which is already selected.
  const day = page.locator('.day:not([disabled])').nth(1)
  const text = (await day.getAttribute('data-day'))!
  await day.click()
  await page.getByRole('button', { name: '确认' }).click()
  // The button that opened the sheet now bears the chosen day as its name, and has the focus
  // again.
  await expect(page.getByRole('dialog', { name: '改期' }).getByRole('button', { name: text })).toBeFocused()
})

test('layers opened from the title bar are above the tabs at the bottom', async ({ page }) => {
  await openPiece(page, 'page-frame')
  await page.getByRole('button', { name: '筛选' }).click()
  await page.getByRole('button', { name: '清空' }).click()
  // The click fails if the tabs cover the button, so reaching it is the check. The same holds for
  // the next sheet.
  await page.getByRole('button', { name: '取消' }).click()
  await page.getByRole('button', { name: '徐汇店' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await page.getByRole('tab', { name: '动态' }).click()
  await expect(page.getByRole('tab', { name: '动态' })).toHaveAttribute('aria-selected', 'true')
})

test('the second tap of a double tap selects nothing else, with and without reduced motion', async ({ page }) => {
  await openPiece(page, 'action-sheet')
  for (const reducedMotion of ['no-preference', 'reduce'] as const) {
    await page.emulateMedia({ reducedMotion })
    await page.getByRole('button', { name: '排序' }).click()
    // The second click lands where the sheet was a moment ago, and must neither choose another
    // entry nor press something behind it.
    await page.getByRole('button', { name: '生日' }).dblclick()
    await expect(page.getByText('选择：5')).toBeVisible()
  }
  await expect(page.getByText('选择：5')).toBeVisible()
  // Taps have to work again afterwards: another entry can be chosen, and the number changes from 5
  // to 4.
  await page.getByRole('button', { name: '排序' }).click()
  await page.getByRole('button', { name: '姓名' }).click()
  await expect(page.getByText('选择：4')).toBeVisible()
})

test('a dialog stays open until its input has been saved', async ({ page }) => {
  await openPiece(page, 'combined')
  await page.getByRole('button', { name: '改名' }).click()
  const dialog = page.getByRole('dialog', { name: '改名' })
  // A single character is refused, so the dialog has to stay open with the input in it.
  await dialog.getByLabel('名称').fill('晚')
  await dialog.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('名称太短')).toBeVisible()
  await expect(dialog.getByLabel('名称')).toHaveValue('晚')
  await dialog.getByRole('button', { name: '清空' }).click()
  await dialog.getByLabel('名称').fill('苏晚晴')
  await dialog.getByRole('button', { name: '保存' }).click()
  await expect(dialog).toBeHidden()
  // Once saved, the input no longer counts as unsaved, so closing must not raise the question
  // about leaving.
  await expect(page.getByText('确认离开吗')).toBeHidden()
})

test('a tooltip opens next to the tap, also the first time, and tapping another ⓘ opens that one', async ({ page }) => {
  await openPiece(page, 'tip')
  const bubble = page.getByRole('dialog', { name: '说明' })
  const button = page.getByRole('button', { name: 'top', exact: true })
  await button.click()
  const [above, below] = [(await button.boundingBox())!, (await bubble.boundingBox())!]
  // This is the gap between the lower edge of the button and the upper edge of the bubble. A
  // button at 100 with a height of 20 and a bubble at 130 give 10.
  expect(below.y - above.y - above.height).toBeLessThan(20)
  await page.keyboard.press('Escape')

  const icons = page.locator('.icon-explain').getByRole('button')
  await icons.first().click()
  await expect(bubble).toContainText('消耗')
  const { x, y, width, height } = (await icons.last().boundingBox())!
  // Until then, taps near the first icon are blocked.
  await page.waitForTimeout(300)
  // The mouse clicks at coordinates because a click on the locator would wait until nothing covers
  // the icon, while a user's tap hits whatever is there.
  await page.mouse.click(x + width / 2, y + height / 2)
  await expect(page.getByText('未结单不计')).toBeVisible()
  await expect(bubble).toHaveCount(1)
})
