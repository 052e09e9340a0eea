import { controlsAt } from '../merchant/controls/remote'
import { expect, fillSignIn, personOf, signIn, test } from './support/app'

const enter = { name: '登录', exact: true }

test('a user with two merchants and two positions selects one of each, and finds them selected the next time', async ({
  page,
  merchant,
}) => {
  const person = personOf(merchant, 'Two merchants')
  await page.goto('/')
  await fillSignIn(page, { ...person, password: 'wrong' })
  await expect(page.getByLabel('账号可用')).toBeVisible()
  await page.getByRole('button', enter).click()
  await expect(page.getByText('密码错误')).toBeVisible()

  await page.getByPlaceholder('请输入登录密码').fill(person.password)
  await page.getByRole('button', enter).click()
  await page.getByRole('dialog', { name: '请选择商户' }).getByRole('button', { name: '兰心美业' }).dblclick()
  // Taps within this time count as a double tap.
  await page.waitForTimeout(300)
  await page
    .getByRole('dialog', { name: '请选择员工' })
    .getByRole('button', { name: `资深美容师 ${person.name}` })
    .click()
  await expect(page).toHaveURL(/dashboard/)
  await expect(page.getByText('美容师')).toBeVisible()

  await page.goto('/#/pagesD/dashboard/mine/index')
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('正在登录到 兰心美业')).toBeVisible()
  await page.getByPlaceholder('请输入登录密码').fill(person.password)
  await page.getByPlaceholder('请输入登录密码').press('Enter')
  await page.getByRole('button', { name: '同意', exact: true }).click()
  await expect(page.getByText('美容师')).toBeVisible()
})

test('a locked account shows for how long it is locked', async ({ page, merchant }) => {
  await page.goto('/')
  await fillSignIn(page, { ...personOf(merchant, 'Adviser'), mobile: '13800000007' })
  await page.getByRole('button', enter).click()
  await expect(page.getByText(/账户已锁定，\d+ (天|小时) .*后解锁/)).toBeVisible()
})

test('without a network the form keeps its input and continues when the network is back', async ({ page, context, merchant }) => {
  const person = personOf(merchant, 'Beautician')
  await page.goto('/')
  await context.setOffline(true)
  await fillSignIn(page, person)
  await page.getByRole('button', enter).click()
  await expect(page.getByText('当前网络异常')).toBeVisible()

  await context.setOffline(false)
  await page.getByRole('button', { name: '重新查询账号' }).click()
  await expect(page.getByLabel('账号可用')).toBeVisible()
  await page.getByRole('button', enter).click()
  await expect(page.getByRole('heading', { name: person.name })).toBeVisible()
})

test('a user known to WeCom is signed in', async ({ page, merchant }) => {
  const { name } = personOf(merchant, 'Adviser')
  await page.goto(merchant.wecomUrl)
  await page.getByRole('button', { name }).click()
  await expect(page).toHaveURL(/dashboard/)
  await expect(page.getByRole('heading', { name })).toBeVisible()
})

test('WeCom is asked again who the user is after a refused sign-in, but not after a network failure', async ({
  page,
  context,
  merchant,
}) => {
  const { name } = personOf(merchant, 'Adviser')
  const heading = page.getByRole('heading', { name })
  await page.goto(merchant.wecomUrl)
  await page.getByRole('button', { name }).click()
  await expect(heading).toBeVisible()

  await page.route(/we_com_user_mapping/, route => route.abort())
  await page.reload()
  await expect(page.getByText('获取授权信息失败，请稍后重试')).toBeVisible()
  await page.unroute(/we_com_user_mapping/)
  await page.reload()
  await expect(heading).toBeVisible()

  await context.addCookies([{ name: 'wecomUserId', value: 'unknown', url: merchant.wecomUrl }])
  await page.reload()
  await expect(page.getByText('未获取到授权信息，请联系管理员')).toBeVisible()
  await page.reload()
  await expect(page.getByText('Who are you in WeCom?')).toBeVisible()
})

test('another system signs in first one user and then another inside its own page', async ({ page, merchant }) => {
  await page.goto(merchant.frameUrl)
  const app = page.frameLocator('iframe[title=Quorvia]')
  for (const title of ['Adviser', 'Shop owner']) {
    const { name } = personOf(merchant, title)
    await page.getByRole('button', { name }).click()
    await expect(app.getByRole('heading', { name })).toBeVisible()
  }
})

test('two tabs share one new token after theirs has expired', async ({ page, context, merchant }) => {
  const person = personOf(merchant, 'Shop owner')
  await signIn(page, person)
  const tabs = [page, await context.newPage()]
  for (const tab of tabs) {
    await tab.goto('/#/pagesD/dashboard/mine/versionList')
    await expect(tab.getByText('6.2.1')).toBeVisible()
  }

  const renewals: string[] = []
  context.on('request', request => new URL(request.url()).pathname.endsWith('/login') && renewals.push(request.url()))
  await controlsAt(merchant.url).expireTokens(person)
  await Promise.all(tabs.map(tab => tab.getByRole('button', { name: '6.2.1' }).click()))
  for (const tab of tabs) await expect(tab.getByText('修复了优惠券列表')).toBeVisible()
  expect(renewals).toHaveLength(1)
})

test('the app recovers after the server was stopped', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.goto('/#/pagesD/dashboard/mine/versionList')
  const note = page.getByRole('button', { name: '6.2.1' })
  await expect(note).toBeVisible()

  await controlsAt(merchant.url).goAway({ ms: 5000 })
  await note.click()
  const retry = page.getByRole('button', { name: '重试' })
  await expect(retry).toBeVisible()
  await expect(async () => {
    // a request of an earlier attempt may have succeeded late
    if (await retry.isVisible()) await retry.click({ timeout: 500 })
    await expect(page.getByText('修复了优惠券列表')).toBeVisible({ timeout: 500 })
  }).toPass()
})
