import dayjs from 'dayjs'
import { expect, openCustomer, personOf, signIn, test } from './support/app'

const json = (value: object) => encodeURIComponent(JSON.stringify(value))

test('pages can be opened by address, with ids, times and flags as text', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  const open = (address: string) => page.evaluate(hash => void (location.hash = hash), `/${address}`)
  const load = async (address: string, path: string) => {
    const [response] = await Promise.all([page.waitForResponse(reply => reply.url().includes(path)), open(address)])
    return (await response.json()).content
  }
  const [{ id, name, shopId }] = await load('pagesA/member/memberList', 'search_new')
  const bookings: { id: number; isOccupy: string; customer: { name: string } }[] = await load('pagesE/appointment', '/reservation?')
  const booking = bookings.find(({ isOccupy }) => isOccupy === 'N')!

  const now = dayjs()
  const coming = now.add(3, 'day')
  const past = now.subtract(7, 'day')
  const shop = [{ id: String(shopId) }]
  const period = `startTime_=${+past}&endTime_=${+now}&defaultOpt_=${json({ shop })}`
  const audited = { shopId: String(shopId), startTime: past.format('YYYY/MM/DD'), endTime: now.format('YYYY/MM/DD') }

  const cases: [address: string, text: string | RegExp][] = [
    [`pagesE/appointment?optType=toTime&reservationTime=${+coming}`, coming.format('M月D日')],
    [`pagesE/appointmentInfo?appoint=${booking.id}`, booking.customer.name],
    [`pagesE/createAppointment?customer=${id}&shopId=${shopId}`, name],
    [`pagesC/memberDetail/index?customerMessage=${json({ customerId: String(id), selectTab: '1' })}`, '卡与套餐'],
    [`pagesA/member/memberList?name=老顾客&search=${json({ stageCodes: ['MEMBER'] })}`, '老顾客'],
    ['pagesA/member/memberSchema?openSearch=true', '查找顾客'],
    [`pagesC/serviceLog/userLogStatistics?${period}`, /完成 \d+%/],
    [`pagesC/serviceLog/serviceLogFill?userName_=周雅琴&${period}`, '周雅琴的服务日志'],
    [`pagesA/audit/auditTodo?backParams=${json({ ps: audited })}`, `${past.format('MM-DD')}~${now.format('MM-DD')}`],
    ['pagesA/audit/auditLog?openAuditLog=true', '今日新增'],
    [`pagesD/dashboard/todoMore/index?shopId=${shopId}&userNo=-1`, '待办事项'],
    [`pagesD/dashboard/actionMore/eventList?module=2&label=生日&shop=${json(shop)}`, '生日'],
    ['pagesD/dashboard/mine/versionDetail?id=1&versionNo=V9', 'V9系统升级说明'],
    [`pagesWX/bindWechat?shopId=${shopId}&currentShopWechatId=1&customerId=${id}&customerName=${name}`, '的微信'],
  ]
  for (const [address, text] of cases) {
    await open(address)
    await expect(page.getByText(text).locator('visible=true').last(), address).toBeVisible()
  }
})

test('a reload keeps the board’s day and a customer’s tab; an unknown address closes no page', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.locator('.function-tile', { hasText: '预约' }).first().click()
  const day = page.locator('.day-bar')
  await expect(day).toContainText('今天')
  await page.getByRole('button', { name: '后一天' }).click()
  await expect(day).toContainText('明天')
  await page.reload()
  await expect(day).toContainText('明天')

  await page.evaluate(() => void (location.hash = '/pagesX/unknown/index'))
  await page.goBack()
  await openCustomer(page, '13900000011')
  await page.getByRole('tab', { name: '资产' }).click()
  await expect(page.getByText('卡与套餐')).toBeVisible()
  await page.reload()
  await expect(page.getByText('卡与套餐')).toBeVisible()
})
