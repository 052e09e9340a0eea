/*
 * Checks choosing rows across pages, and long tables and lists that keep only part of their rows
 * in the document. The choice must hold for rows that aren't drawn, whether they are on another
 * page or outside the visible part. Counts of elements have upper limits, so that drawing
 * everything would fail the test.
 */
import { expect, openPiece, test } from './support/kit'

test('customers are chosen over several pages', async ({ page }) => {
  await openPiece(page, 'table-pages')
  const all = page.getByRole('checkbox', { name: '全选' })
  const row = (number: number) => page.getByRole('checkbox', { name: `选择第 ${number} 行`, exact: true })
  const chosen = page.getByText(/^已选择/)
  const turnTo = (number: number) => page.getByRole('button', { name: String(number), exact: true }).click()

  await row(2).click()
  await row(3).click()
  await expect(chosen).toHaveText('已选择2位顾客')
  await expect(all).toHaveAttribute('aria-checked', 'mixed')

  await turnTo(3)
  await expect(all).toHaveAttribute('aria-checked', 'false')
  // This box covers the open page, not the whole table: its five rows and the two from page 1 make
  // 7. Taking one out again leaves 6.
  await all.click()
  await expect(chosen).toHaveText('已选择7位顾客')
  await row(5).click()
  await turnTo(1)
  await expect(row(2)).toBeChecked()
  await expect(row(1)).not.toBeChecked()
  await expect(chosen).toHaveText('已选择6位顾客')

  // From here on everybody is chosen, including rows on pages that haven't been opened. Two are
  // then taken out, and the 43 that remain mean there were 45.
  await page.getByRole('button', { name: '选择所有顾客' }).click()
  await turnTo(2)
  await expect(all).toBeChecked()
  await row(1).click()
  await row(4).click()
  // Leaving the page and returning shows that the exceptions are remembered too, and not just the
  // rows that were ticked.
  await turnTo(1)
  await turnTo(2)
  await expect(row(4)).not.toBeChecked()
  await expect(row(5)).toBeChecked()
  await expect(chosen).toHaveText('已选择43位顾客')
})

test('a large table draws what can be seen, and its names stay', async ({ page }) => {
  await openPiece(page, 'table-large')
  await page.getByRole('button', { name: '打开' }).click()
  // At 44 pixels a row, this passes 500 rows and goes to the right edge as well. The name in the
  // first check is visible there only if its column stays in place while the days scroll.
  await page.locator('.table-scroller').evaluate(scroller => scroller.scrollTo(scroller.scrollWidth, 500 * 44))
  const cell = (text: string) => page.getByRole('cell', { name: text, exact: true })
  await expect(cell('员工 505')).toBeInViewport()
  await expect(page.getByRole('columnheader', { name: '38 日' })).toBeInViewport()
  expect(await page.getByRole('row').count()).toBeLessThan(40)
  expect(await page.getByRole('cell').count()).toBeLessThan(600)

  await page.getByRole('checkbox', { name: '全选' }).click()
  // The last row wasn't drawn when all were chosen, and must still appear ticked once it is
  // scrolled into view.
  await page.locator('.table-scroller').evaluate(scroller => scroller.scrollTo(0, scroller.scrollHeight))
  await expect(page.getByRole('checkbox', { name: '选择第 1000 行' })).toBeChecked()
})

test('a list of thousands goes to any of its rows, whatever their heights', async ({ page }) => {
  await openPiece(page, 'long-list')
  await page.getByRole('button', { name: '打开' }).click()
  await page.getByRole('button', { name: '到第 3001 位' }).click()
  // The comma tells the entry from the button, whose text has the same number without one.
  await expect(page.getByText('第 3001 位，')).toBeInViewport()
  expect(await page.getByRole('listitem').count()).toBeLessThan(40)
})
