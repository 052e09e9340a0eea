/*
 * Follows a beautician through her notifications and an owner through the service logs, and checks
 * that numbers shown in different places agree. Counts are read from the page first and then
 * compared with the lists behind them, so the tests don't depend on fixed amounts of data. Since
 * the figures arrive after the page does, they are polled before they are used.
 */
import { expect, personOf, signIn, test } from './support/app'

test('a beautician reads her notifications and clears them', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  const section = page.locator('.push-section')
  // Without a number in the section this is NaN, which fails any comparison, so the poll below
  // goes on until the number is there.
  const unread = async () => Number((await section.innerText()).match(/动态\s*(\d+)/)?.[1])
  // The test uses up three notifications, by reading one and deleting two, and needs some to be
  // left over.
  await expect.poll(unread).toBeGreaterThan(3)
  const before = await unread()

  await section.getByText('更多').click()
  const messages = page.locator('.activity .row')
  await expect(messages).toHaveCount(before)
  const booking = messages.filter({ hasText: '预约了' }).first()
  await booking.getByRole('button').click()
  await expect(page.getByRole('heading', { name: '预约详情' })).toBeVisible()
  await page.goBack()
  // A notification that has been read stays in the open list and just loses its mark.
  await expect(messages).toHaveCount(before)
  await expect(booking.getByLabel('待查看')).toBeHidden()

  await page.getByRole('button', { name: '删除动态' }).click()
  const others = messages.filter({ has: page.getByLabel('待查看') })
  // While deleting, a tap selects the row instead of opening it. The rows keep their mark, so
  // places 0 and 1 remain two different rows.
  for (const place of [0, 1]) await others.nth(place).getByRole('button').click()
  await page.getByRole('button', { name: '删除', exact: true }).click()
  // Two are deleted, and the one that was read drops out as well. With 8 at the start, 5 remain.
  await expect(messages).toHaveCount(before - 3)
  await page.goBack()
  await expect.poll(unread).toBe(before - 3)
})

test('an owner reads yesterday’s logs and finds employees with missing ones', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.getByText('更多', { exact: true }).first().click()
  await page.getByRole('button', { name: '服务日志' }).click()
  await page.getByRole('button', { name: /日期/ }).click()
  await page.getByRole('button', { name: '昨天' }).click()

  const figure = async (name: string) => Number(await page.locator('.figure-strip div', { hasText: name }).locator('dd').innerText())
  const logs = page.locator('.log-list article')
  await expect(logs.first()).toContainText('昨天')
  // The figure may be missing or zero until the logs of the chosen day have loaded, so both
  // figures are read only after this.
  await expect.poll(() => figure('待填写')).toBeGreaterThan(0)
  const [waiting, written] = [await figure('待填写'), await figure('已填写')]
  const end = page.getByText('~没有更多数据啦~')
  // Scrolling to the last log loads more of them, so this repeats until the end is announced. The
  // short timeout lets the next attempt start soon.
  await expect(async () => {
    await logs.last().scrollIntoViewIfNeeded()
    await expect(end).toBeVisible({ timeout: 500 })
  }).toPass()
  await expect(logs).toHaveCount(written)

  const missingTab = page.getByRole('tab', { name: '待填写' })
  await page.getByRole('button', { name: '待填写' }).click()
  await expect(missingTab).toContainText(String(waiting))
  await page.goBack()

  await page.getByRole('button', { name: '数据详情' }).click()
  const staff = page.locator('.staff-row')
  const countsOf = async (name: string) => (await staff.allInnerTexts()).map(text => Number(new RegExp(`${name} (\\d+)`).exec(text)![1]))
  const sum = (counts: number[]) => counts.reduce((one, other) => one + other, 0)
  // The counts of all employees must add up to the totals of the page before. Polling is needed
  // because a list that is still empty adds up to 0.
  await expect.poll(async () => [sum(await countsOf('待填写')), sum(await countsOf('已填写'))]).toEqual([waiting, written])

  const missing = await countsOf('待填写')
  // There is one, because the counts add up to a total above 0. Its index is also the place of the
  // row, as the counts were read in the order of the rows.
  const late = missing.findIndex(count => count > 0)
  await staff.nth(late).click()
  await expect(missingTab).toContainText(String(missing[late]))
  await expect(page.locator('.log-fill article')).toHaveCount(missing[late]!)
})
