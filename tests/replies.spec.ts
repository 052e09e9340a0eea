import type { Page } from '@playwright/test'
import { expect, openCustomer, personOf, signIn, test } from './support/app'

/** Collects the notices that pages show, except loading indicators. */
async function collectNotices(page: Page) {
  const notices: string[] = []
  await page.exposeFunction('collectNotice', (text: string) => void notices.push(text))
  await page.addInitScript(() => {
    const collect = (node: Node) => {
      if (!(node instanceof Element) || !node.matches('.notice-box')) return
      const text = node.textContent?.trim()
      if (text && !node.querySelector('.spinner')) (window as unknown as { collectNotice(text: string): void }).collectNotice(text)
    }
    new MutationObserver(records => records.forEach(({ addedNodes }) => addedNodes.forEach(collect))).observe(document, {
      childList: true,
      subtree: true,
    })
  })
  return notices
}

test('a rejected save shows its reason once, a failed list can be loaded again, and a failed background request shows nothing', async ({
  page,
  merchant,
}) => {
  const notices = await collectNotices(page)
  await page.route('**/reservation_num**', route => route.abort())
  await page.route('**/un_read_count**', route => route.abort())
  await signIn(page, personOf(merchant, 'Adviser'))
  await expect(page.getByText('完成率')).toBeVisible()
  await openCustomer(page, '13900000011')
  expect(notices).toEqual([])

  const reason = '该顾客正在被同事修改，请稍后重试'
  await page.route(/is_patch=1/, route => route.fulfill({ json: { code: 'FAIL', message: reason, content: null } }), { times: 1 })
  await page.getByRole('button', { name: '对精油过敏' }).click()
  const text = page.getByRole('textbox').last()
  await text.fill('喜欢靠窗的床位')
  await page.getByRole('button', { name: '保存' }).last().click()
  await expect(page.getByText(reason)).toBeVisible()
  await expect(text).toHaveValue('喜欢靠窗的床位')
  expect(notices).toEqual([reason])
  await page.goBack()
  await page.getByRole('button', { name: '离开' }).click()

  await page.route('**/consume_flow**', route => route.abort(), { times: 1 })
  await page.getByRole('tab', { name: '流水' }).click()
  await page.getByRole('button', { name: '重试' }).click()
  await expect(page.getByText('¥4,160')).toBeVisible()
  expect(notices).toEqual([reason])
})

/** Removes everything but names, ids and codes from the content of replies. */
const strip = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(strip)
  if (typeof value !== 'object' || !value) return value
  const kept = Object.entries(value).filter(([name, field]) => /id$|^name$/i.test(name) || (typeof field === 'object' && field))
  return Object.fromEntries(kept.map(([name, field]) => [name, strip(field)]))
}

test('a booking, a customer and an event with missing fields show "--" and break no page', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  const open = (address: string) => page.evaluate(hash => void (location.hash = hash), `/${address}`)
  const [bookings] = await Promise.all([page.waitForResponse('**/reservation?**'), open('pagesE/appointment')])
  // Of customers whom the adviser may not open, bookings only contain the name.
  type Listed = { isOccupy: string; customer?: { mobile?: string } }
  const booking = (await bookings.json()).content.find(({ isOccupy, customer }: Listed) => isOccupy === 'N' && customer?.mobile)

  await page.route(/\/(reservation|customer|event_detail)\/\d+(\?|$)/, async route => {
    const response = await route.fetch()
    const reply = await response.json()
    await route.fulfill({ response, json: { ...reply, content: strip(reply.content) } })
  })
  const cases: [address: string, texts: string[]][] = [
    [`pagesE/appointmentInfo?appoint=${booking.id}`, [booking.customer.name, '预约时间--']],
    [
      `pagesC/memberDetail/index?customerMessage=${booking.customerId}`,
      [booking.customer.name, '--上次到店', '--现金总额', '档案完成度--'],
    ],
  ]
  const isBroken = /undefined|NaN|null/
  for (const [address, texts] of cases) {
    await open(address)
    const shown = page.locator('.page').last()
    for (const text of texts) await expect(shown).toContainText(text)
    await expect(shown).not.toContainText(isBroken)
  }

  await open('pagesD/dashboard/actionMore/eventList?module=1&label=长时间未到店')
  await page
    .locator('.list-card', { hasText: /上次到店\d+月前/ })
    .locator('.title')
    .first()
    .click()
  const event = page.getByRole('dialog', { name: '事件详情' })
  await expect(event).toContainText('创建时间--')
  await expect(event).not.toContainText(isBroken)
})
