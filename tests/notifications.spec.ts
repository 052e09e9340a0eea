/*
 * Checks that notifications lead to the right page, whether they arrive as an event in the running
 * app or through a link that carries a message id. Real ids are first fetched in the page, with
 * the token and merchant that signing in has left in localStorage, so signIn has to come first.
 * The payloads are then built from these ids. The last test replaces the server's answers to make
 * the first attempt fail.
 */
import type { PushPayload } from '@/core/records/push'
import { controlsAt } from '../merchant/controls/remote'
import { expect, personOf, signIn, test } from './support/app'

test('every kind of notification opens its page', async ({ page, merchant }) => {
  const owner = personOf(merchant, 'Shop owner')
  // The application has to exist before its notification is opened. Its id goes into the APPROVAL
  // entry below.
  const application = await controlsAt(merchant.url).applyFor({ mobile: personOf(merchant, 'Adviser').mobile, code: 'YX101' })
  await signIn(page, owner)
  // This function runs in the browser, where the variables of the test don't exist. It can hand
  // back only plain data, which is why it returns the ids together in one object.
  const about = await page.evaluate(async () => {
    const {
      val: { user, merchantId },
    } = JSON.parse(localStorage.QYR_CRM_metadata)
    const { val: token } = JSON.parse(localStorage.qyr_business_token)
    const headers = { authorization: `Bearer ${token}`, 'content-type': 'application/json' }
    // With a body the request is a POST, otherwise a GET. Just the content of the answer is passed
    // on.
    const ask = async (path: string, body?: object) =>
      (await (await fetch(`/api${path}`, { headers, ...(body && { method: 'POST', body: JSON.stringify(body) }) })).json()).content
    const [customer] = await ask(`/customer/${merchantId}/customer/search_new`, { queryParam: '13900000011', pageNum: 1, pageSize: 1 })
    const day = 86_400_000
    // The period reaches from a day ago to a day ahead, so that any one booking around now will
    // do.
    const query = new URLSearchParams({
      shopId: user.shopId,
      startTime: `${Date.now() - day}`,
      endTime: `${Date.now() + day}`,
      pageNum: '1',
      pageSize: '1',
    })
    const [booking] = await ask(`/reservation/${merchantId}/reservation?${query}`)
    // The content is an object whose values are lists of messages, so they are joined into one
    // before the search.
    const messages = Object.values(await ask(`/push/${merchantId}/crm_message?pageNum=1&pageSize=500`)).flat() as PushPayload[]
    return {
      shopId: user.shopId,
      customerId: customer.id,
      reservationId: booking?.id,
      stock: messages.find(({ module }) => module === 'STOCK'),
    }
  })
  const { shopId, customerId, reservationId, stock } = about
  // A missing customer, booking or stock message is reported here. Otherwise it would show up
  // later as a page that fails to open, with no hint of the cause.
  expect(about).toEqual({
    shopId: expect.any(Number),
    customerId: expect.any(Number),
    reservationId: expect.any(Number),
    stock: expect.anything(),
  })

  // Each entry holds the type, the address that must open, further fields of the notification, and
  // further fields of its ext. Types that share a page and a payload are made from one list.
  const kinds: [type: string, page: RegExp, more?: PushPayload, ext?: object][] = [
    ['CUSTOMER_DISTRIBUTION', /memberSchema/],
    ...['CREATE', 'UPDATE', 'EXPIRED', 'CANCEL'].map((what): [string, RegExp, PushPayload, object] => [
      `RESERVATION_${what}`,
      /appointmentInfo/,
      { module: 'RESERVATION' },
      { reservationId },
    ]),
    ['TODO_ACTION', /todoMore/, { module: 'TODO' }],
    ...['KPI_SET', 'KPI_REMIND', 'USER_KPI_CREATE', 'USER_KPI_UPDATE', 'KPI_DETAIL_FINISH', 'KPI_DETAIL_MANAGER_REMIND'].map(
      (type): [string, RegExp, PushPayload] => [type, /targetIndex/, { module: 'KPI' }],
    ),
    ...['USER_PRESENT_IN', 'CUSTOMER_PRESENT_OUT', 'CUSTOMER_PRESENT_SHARE', 'CUSTOMER_INVITE_DETAIL'].map(
      (type): [string, RegExp, PushPayload, object] => [type, /invitation/, { module: 'INVITOR' }, { customerId, customerShopId: shopId }],
    ),
    ...['USER_PROFIT', 'FREE_PRESENT', 'BUY_PRESENT'].map((type): [string, RegExp, PushPayload] => [type, /profit/, { module: 'PROFIT' }]),
    ['CUSTOMER_LOG_REMIND', /memberDetail/, {}, { customerId }],
    ['LOG_ANNOTATION', /memberDetail/, {}, { customerId, logId: 1 }],
    ['LOG_ADD', /serviceLogFill/, {}, { shopId, consumeTime: Date.now() }],
    ['APPROVAL', /approveDetail/, { module: 'APPROVAL' }, { userAuthorityRecordId: application }],
    ['VI_MONTH_KPI', /beauticianPhase/, { module: 'VI_MONTH_KPI' }, { year: 2026, month: 12 }],
    ['STOCK', /demand/, stock, stock!.ext],
  ]
  for (const [type, address, more, ext] of kinds) {
    // The notification is imitated by an event on the document that carries the payload in
    // data.extra. Later fields win: those of an entry replace the shop id, and ext is put together
    // anew from the type and the entry's own ext. For STOCK, a type in the fetched ext therefore
    // replaces the one from the list.
    await page.evaluate(
      extra => {
        document.dispatchEvent(Object.assign(new Event('receivenotification'), { data: { from: 1, extra } }))
      },
      { shopId, ...more, ext: { type, ...ext } },
    )
    // A soft check lets the remaining types run after a failure, and each failure names its type.
    // The check after going back is a hard one, since the next round has to start from home.
    await expect.soft(page, type).toHaveURL(address)
    await page.goBack()
    await expect(page, type).toHaveURL(/dashboard\/index/)
  }
})

test('a link that stands for a notification opens its page; an unknown one opens home', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  // This takes the id of an approval message that the server really has, so that the link can be
  // resolved.
  const id = await page.evaluate(async () => {
    const {
      val: { merchantId },
    } = JSON.parse(localStorage.QYR_CRM_metadata)
    const headers = { authorization: `Bearer ${JSON.parse(localStorage.qyr_business_token).val}` }
    const response = await fetch(`/api/push/${merchantId}/crm_message?module=APPROVAL&pageNum=1&pageSize=1`, { headers })
    return (Object.values((await response.json()).content)[0] as { id: number }[])[0]!.id
  })
  const open = async (msgId: number) => {
    // Addresses that differ only after the # don't reload the page. The blank page in between
    // makes the app start anew from the link, as it does when opened from outside.
    await page.goto('about:blank')
    await page.goto(`/#/pagesD/dashboard/pushRedirect/index?query=${encodeURIComponent(JSON.stringify({ msgId }))}`)
  }
  await open(id)
  await expect(page.getByRole('heading', { name: '操作审批' })).toBeVisible()
  // No message is expected under this id, so the link has to end on home instead of an empty page
  // or an error.
  await open(1)
  await expect(page).toHaveURL(/dashboard\/index/)
})

test('if the bill behind a link can’t be loaded, the user can try again', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  // The module alone doesn't decide the page: with LOG_ADD as the type in ext, this message must
  // open the form for the log.
  const content = {
    id: 1,
    module: 'CUSTOMER_LOG_REMIND',
    createTs: Date.now(),
    ext: { type: 'LOG_ADD', billId: 1, shopId: 11, consumeTime: Date.now() },
  }
  await page.route(/crm_queue_message/, route => route.fulfill({ json: { code: 'SUCCESS', content } }))
  await page.route(/\/bill\/1\b/, route => route.fulfill({ json: { code: 'SUCCESS', content: { id: 1, status: 'DONE' } } }))
  // Playwright asks the route registered last first. This one answers a single request with a
  // failure and is then used up, so the retry gets the successful answer registered above it. In
  // the opposite order the failure would never be seen.
  await page.route(/\/bill\/1\b/, route => route.fulfill({ json: { code: 'FAIL', message: '服务繁忙' } }), { times: 1 })
  await page.goto('about:blank')
  await page.goto(`/#/pagesD/dashboard/pushRedirect/index?query=${encodeURIComponent('{"msgId":1}')}`)
  await page.getByRole('button', { name: '重试' }).tap()
  await expect(page).toHaveURL(/serviceLogFill/)
})
