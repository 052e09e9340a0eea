import { expect, personOf, signIn, test } from './support/app'

test('a beautician looks through what she was told, and clears it away', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  const section = page.locator('.push-section')
  const unread = async () => Number((await section.innerText()).match(/动态\s*(\d+)/)?.[1])
  await expect.poll(unread).toBeGreaterThan(3)
  const before = await unread()

  await section.getByText('更多').click()
  const messages = page.locator('.activity .row')
  await expect(messages).toHaveCount(before)
  const booking = messages.filter({ hasText: '预约了' }).first()
  await booking.getByRole('button').click()
  await expect(page.getByRole('heading', { name: '预约详情' })).toBeVisible()
  await page.goBack()
  await expect(messages).toHaveCount(before)
  await expect(booking.getByLabel('待查看')).toBeHidden()

  await page.getByRole('button', { name: '删除动态' }).click()
  const others = messages.filter({ has: page.getByLabel('待查看') })
  for (const place of [0, 1]) await others.nth(place).getByRole('button').click()
  await page.getByRole('button', { name: '删除', exact: true }).click()
  await expect(messages).toHaveCount(before - 3)
  await page.goBack()
  await expect.poll(unread).toBe(before - 3)
})
