import type { Locator } from '@playwright/test'
import { expect, personOf, signIn, test } from './support/app'
import { takePhoto } from './support/photo'

// In the small set, an employee may have no logs in a month.
test.use({ demoSize: 'large' })

const numberIn = async (place: Locator) => Number((await place.innerText()).match(/\d+/)?.[0])

test('a manager finds an employee with missing logs, sends a reminder, and annotates a log with a picture', async ({ page, merchant }) => {
  const beautician = personOf(merchant, 'Beautician')
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.locator('.audit-tabs').getByRole('tab', { name: '日志' }).click()
  const home = page.locator('.audit-figures b')
  const figure = (name: string) => page.locator('.figure-strip > div', { hasText: name }).locator('dd')
  await expect(page.locator('.audit-figures')).toContainText('面部')
  const written = await numberIn(home)
  await home.click()
  await expect(figure('全部')).toHaveText(String(written))

  // On a single day, the number of written and missing logs is the number of visits.
  await page.getByRole('button', { name: '日期' }).click()
  await page.getByText('昨天', { exact: true }).click()
  const loaded = page.waitForResponse(/customer_log_summary/)
  await page.getByText('确认', { exact: true }).click()
  await loaded
  const rows = page.getByRole('row').filter({ has: page.getByRole('cell') })
  const column = async (place: number) =>
    (await rows.evaluateAll((all, at) => all.map(row => Number(row.children[at]!.textContent)), place)).reduce((sum, each) => sum + each, 0)
  await expect(async () => {
    const [all, visits, missing] = [await column(1), await column(2), await column(4)]
    expect([all, all + missing]).toEqual([await numberIn(figure('全部')), visits])
    expect(await numberIn(figure('服务客次'))).toBe(visits)
  }).toPass()

  // The employee's logs of last month.
  await page.getByRole('button', { name: '日期' }).click()
  await page.getByRole('button', { name: '上月', exact: true }).click()
  await page.getByText('确认', { exact: true }).click()
  const row = rows.filter({ hasText: beautician.name })
  const own = row.getByRole('cell').nth(3)
  await expect(own).toHaveText(/[1-9]/)
  const left = await numberIn(own)
  await own.click()
  const staff = page.getByRole('dialog', { name: beautician.name })
  await expect(staff.getByRole('tab', { selected: true })).toHaveText(new RegExp(`^${left}未填写`))
  await expect(staff.locator('.long-list')).toHaveCount(1)
  await expect(staff.locator('[aria-setsize]').first()).toHaveAttribute('aria-setsize', String(left))
  const customer = await staff
    .locator('.list-card', { has: page.getByText('提醒一下') })
    .first()
    .locator('.title')
    .innerText()
  await staff.getByRole('button', { name: '提醒一下' }).first().click()
  await expect(page.getByText('提示成功')).toBeVisible()
  await page.goBack()

  // After another audit was opened, the figures are those of the whole shop again, like the selector.
  const ofShop = await figure('全部').innerText()
  const frame = page.locator('.audit-frame')
  await frame.getByRole('button', { name: '徐汇店' }).click()
  await page.getByText('养生部', { exact: true }).click()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(figure('全部')).not.toHaveText(ofShop)
  await frame.getByRole('tab', { name: '待办事项' }).click()
  await frame.getByRole('tab', { name: '日志' }).click()
  await expect(figure('全部')).toHaveText(ofShop)

  await page.getByRole('button', { name: '日志批注' }).click()
  const centre = page.getByRole('dialog', { name: '日志批注' })
  await centre.getByRole('button', { name: '批注', exact: true }).first().click()
  const writer = page.getByRole('dialog', { name: '新增批注' })
  await writer.getByRole('textbox').fill('护理后的照片请补上')
  const chooser = page.waitForEvent('filechooser')
  await writer.getByRole('button', { name: '选择图片' }).click()
  await (await chooser).setFiles([await takePhoto(page, 300, 200)])
  await page.route(/log_annotation\?requestId/, route => route.fetch().then(() => route.abort()), { times: 2 })
  await writer.getByRole('button', { name: '保存' }).click()
  await expect(writer).toBeHidden()
  await expect(centre.getByText('护理后的照片请补上')).toHaveCount(1)

  await signIn(page, beautician)
  await expect(page.getByText(new RegExp(`提醒您填写${customer}`)).first()).toBeVisible()
})

test('an adviser views another month: annotations and search follow, and a log deleted on the customer’s page no longer counts', async ({
  page,
  merchant,
}) => {
  const takeDays = async (name: string) => {
    await page.getByRole('button', { name: '日期' }).last().click()
    await page.getByRole('button', { name, exact: true }).click()
    await page.getByRole('button', { name: '确认' }).click()
  }
  const figure = (name: string) => page.locator('.figure-strip > div', { hasText: name }).locator('dd')
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.locator('.audit-tabs').getByRole('tab', { name: '日志' }).click()
  await page.locator('.audit-figures b').first().click()
  await expect(figure('全部')).toHaveText(/[1-9]/)
  await page.getByRole('button', { name: '日志搜索' }).click()
  await expect(page.getByText('创建日期')).toBeVisible()
  await page.goBack()
  await page.route('**/customer_log_summary*', route => route.abort(), { times: 1 })
  await takeDays('上月')
  await page.getByRole('button', { name: '重试' }).click()
  await expect(figure('全部')).toHaveText(/[1-9]/)
  const [all, ofFaces] = [await figure('全部').innerText(), await figure('面部').innerText()]

  // All employees of the adviser, regardless of the selected days.
  await page.getByRole('button', { name: '日志批注' }).click()
  await expect(figure('日志总数')).toHaveText(all)
  await takeDays('昨天')
  await expect(figure('日志总数')).not.toHaveText(all)
  await takeDays('上月')
  await expect(figure('日志总数')).toHaveText(all)
  await page.goBack()

  await page.getByRole('button', { name: '日志搜索' }).click()
  await page.getByRole('button', { name: '搜索', exact: true }).click()
  await expect(page.getByText(`共搜索到${ofFaces}条结果`)).toBeVisible()
  await page.goBack()
  await expect(page.getByText('共搜索到')).toBeHidden()
  await page.goBack()
  await expect(page.getByRole('dialog', { name: '日志搜索' })).toBeHidden()

  const { name } = personOf(merchant, 'Adviser')
  const own = page.getByRole('row').filter({ hasText: name }).getByRole('cell').first()
  const written = await numberIn(own)
  await own.click()
  await page.locator('.customer-head').first().click()
  await expect(page.getByRole('tab', { name: '咨询' })).toBeVisible()
  await page.getByRole('tab', { name: '日志' }).last().click()
  const logs = page.locator('.journal .log-card').filter({ has: page.locator('footer', { hasText: name }) })
  await logs.first().getByRole('button', { name: '更多' }).click()
  const writtenAt = (await logs.first().locator('footer').innerText()).split('\n').at(-1)!
  await page.getByText('删除', { exact: true }).click()
  await page.getByText('确定', { exact: true }).click()
  await expect(logs.filter({ hasText: writtenAt })).toHaveCount(0)
  await page.goBack()
  await expect(page.getByRole('dialog', { name }).getByRole('tab', { selected: true })).toHaveText(new RegExp(`^${written - 1}全部`))
})

test('the log search keeps its filters when it is closed, but no employee of another department', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.goto('/#/pagesA/audit/auditLog')
  const search = page.getByRole('dialog', { name: '日志搜索' })
  const keyword = search.getByRole('textbox').first()
  await page.getByRole('button', { name: '日志搜索' }).click()
  await keyword.fill('泛红')
  await search.getByRole('button', { name: '全部员工' }).click()
  const picker = page.getByRole('dialog', { name: '选择员工' })
  await picker.getByText(personOf(merchant, 'Beautician').name).click()
  await picker.getByText('确定').click()
  await expect(search.getByRole('button', { name: '员工苏晚晴' })).toBeVisible()
  await page.goBack()

  await page.getByRole('button', { name: '徐汇店' }).click()
  await page.getByRole('dialog').getByText('养生部').click()
  await page.getByRole('dialog').getByText('确定').click()
  await page.getByRole('button', { name: '日志搜索' }).click()
  await expect(search.getByRole('button', { name: '全部员工' })).toBeVisible()
  await expect(keyword).toHaveValue('泛红')
})
