/*
 * Checks the selector for shops and staff and the editor for single texts, with attention to what
 * survives a search, a refusal or an accidental tap. In the selector, shops are chosen first and
 * decide which staff are offered, and the result is read from the JSON that the piece prints. The
 * editor has to keep its input until it is saved or knowingly abandoned.
 */
import { expect, openPiece, test } from './support/kit'

test('staff of several shops are chosen by position and by name', async ({ page }) => {
  await openPiece(page, 'org-selector')
  await page.getByRole('button', { name: '多家门店' }).click()
  const sheet = page.getByRole('dialog', { name: '选择', exact: true })
  const shops = page.getByRole('dialog', { name: '选择门店' })

  await sheet.getByRole('button', { name: '门店' }).click()
  // Confirming without a shop must leave the list open, since the test goes on choosing in it.
  await shops.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('请先选择门店')).toBeVisible()
  await shops.getByRole('checkbox', { name: '全选' }).click()
  // All shops are ticked by now, so this tap removes one and leaves the two named below.
  await shops.getByRole('checkbox', { name: '浦东店' }).click()
  await shops.getByRole('button', { name: '确定' }).click()
  await expect(sheet.getByRole('button', { name: '门店' })).toContainText('徐汇店、静安店')

  // Below them stand those who have helped out.
  const advisers = sheet.getByRole('checkbox', { name: '顾问' }).first()
  await advisers.click()
  await sheet.getByRole('checkbox', { name: '许知夏' }).click()
  // The tap on the position chose all of its people, and one was then taken out, so the position
  // is neither fully chosen nor empty.
  await expect(advisers).toHaveAttribute('aria-checked', 'mixed')
  // The search takes the initials of the name's pinyin: su, wan, qing. The list must then hold
  // this one person and nobody else.
  await sheet.getByLabel('搜索').fill('swq')
  await expect(sheet.getByRole('checkbox')).toHaveText(['苏晚晴'])
  await sheet.getByRole('checkbox', { name: '苏晚晴' }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(sheet).toBeHidden()

  // The piece prints a label before the JSON, which is cut off up to the first colon followed by a
  // space.
  const told = JSON.parse((await page.getByTestId('selection').innerText()).replace(/^.*?: /, ''))
  expect(told.shop).toEqual([11, 12])
  // The advisers of both shops bear the same numbers.
  expect(told.user.map(({ no }: { no: string }) => no).sort()).toEqual(['101', '102', '102', '103', '103', '201'])
  // Three advisers in each of two shops make six, less one who was taken out, plus the one found
  // by searching. Numbers repeat between shops, so only the user ids can show that these are six
  // different people.
  expect(new Set(told.user.map(({ userId }: { userId: number }) => userId)).size).toBe(6)

  await page.getByRole('button', { name: '多家门店' }).click()
  await expect(sheet.getByRole('checkbox', { name: '苏晚晴' })).toBeChecked()
  await page.keyboard.press('Escape')
  await expect(sheet).toBeHidden()
})

test('among two thousand, one is found by her initials', async ({ page }) => {
  await openPiece(page, 'org-selector')
  await page.getByRole('button', { name: '两千名员工' }).click()
  const sheet = page.getByRole('dialog', { name: '选择' })
  await expect(sheet.getByRole('checkbox', { name: '许知夏' }).first()).toBeVisible()
  // Far fewer boxes than employees are in the document, so the list draws just a part of them.
  expect(await sheet.getByRole('checkbox').count()).toBeLessThan(100)
  await sheet.getByLabel('搜索').fill('XZX')
  await sheet.getByRole('checkbox', { name: '许知夏' }).first().click()
  // Emptying the search brings the whole list back, and must not undo the choice made in it.
  await sheet.getByRole('button', { name: '清空' }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(page.getByTestId('selection')).toContainText('许知夏')
})

test('what was typed outlives a refused save and an absent-minded tap', async ({ page }) => {
  await openPiece(page, 'edit-text')
  const failing = page.getByRole('button', { name: '保存失败' })
  const field = page.getByRole('textbox')
  await failing.click()
  await field.fill('对玫瑰精油过敏')
  // The button that opened the editor also has 保存 in its name, so the one in the editor is taken
  // as the last match.
  await page.getByRole('button', { name: '保存' }).last().click()
  await expect(page.getByText('当前网络异常')).toBeVisible()
  await expect(field).toHaveValue('对玫瑰精油过敏')

  // The first Escape is answered with staying, the second with leaving. Only the second may
  // discard the text.
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: '取消' }).click()
  await expect(field).toHaveValue('对玫瑰精油过敏')
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: '离开' }).click()
  await expect(field).toBeHidden()
  // After leaving, the editor starts empty again and doesn't bring back the abandoned text.
  await failing.click()
  await expect(field).toHaveValue('')
})

test('a mobile that another shop knows is taken after a question', async ({ page }) => {
  // The check gets this answer each time, so both attempts to save lead to the question.
  await page.route(/customer_mobile_check/, route => route.fulfill({ json: { code: 'ADD_SHOP_CUSTOMER' } }))
  await openPiece(page, 'edit-text')
  await page.getByRole('button', { name: '手机号' }).click()
  await page.getByRole('textbox').fill('13900000000')
  await page.getByRole('button', { name: '保存' }).last().click()
  // Declining saves nothing but keeps the number in the field, so that it can be saved again
  // without typing.
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByRole('textbox')).toHaveValue('13900000000')
  await page.getByRole('button', { name: '保存' }).last().click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('button', { name: '手机号 13900000000' })).toBeVisible()
})
