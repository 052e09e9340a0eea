import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import type { Merchant } from '../tools/steps/merchant.mjs'
import { expect, fillSignIn, personOf, signIn, test } from './support/app'
import { slideCaptcha } from './support/captcha'

const mine = '/#/pagesD/dashboard/mine/index'

async function setPassword(page: Page, merchant: Merchant, mobile: string, password: string, misses = false) {
  const nextToken = async () => {
    const reply = await page.waitForResponse(/captcha\/get/)
    return (await reply.json()).content.token
  }
  let token = nextToken()
  await page.getByRole('button', { name: '发送验证码' }).click()
  if (misses) {
    const missed = await token
    token = nextToken()
    await slideCaptcha(page, merchant, missed, -0.1)
    await expect(page.getByText('拼图位置不对')).toBeVisible()
  }
  const captcha = await token
  await expect(page.getByText('向右拖动滑块完成拼图')).toBeVisible()
  await slideCaptcha(page, merchant, captcha)
  await expect(page.getByText(/秒后重发/)).toBeVisible()
  const code = await controlsAt(merchant.url).readSms({ mobile })
  await page.getByLabel('验证码', { exact: true }).fill(code!)
  await page.getByLabel('新密码').fill(password)
  await page.getByLabel('确认密码').fill(password)
  await page.getByRole('button', { name: '重置密码' }).click()
}

test('a user without a password sets one by text message, signs in, and changes it', async ({ page, merchant }) => {
  const mobile = '13800000006'
  await page.goto('/')
  await page.getByPlaceholder('请输入员工账号').fill(mobile)
  await page.getByRole('button', { name: '设置密码' }).click()
  await setPassword(page, merchant, mobile, 'first-1', true)
  await page.getByRole('button', { name: '立即登录' }).click()

  const enter = async (password: string) => {
    await fillSignIn(page, { mobile, password })
    await page.getByRole('button', { name: '登录', exact: true }).click()
    await page.waitForURL(/dashboard\/index/)
  }
  await enter('first-1')

  await page.goto(mine)
  await page.getByRole('button', { name: '修改密码' }).click()
  await setPassword(page, merchant, mobile, 'second-2')
  await expect(page.getByText('重置密码成功')).toBeVisible()
  await expect(page.getByRole('button', { name: '登录', exact: true })).toBeVisible()
  await enter('second-2')
})

const picture = {
  name: 'me.png',
  mimeType: 'image/png',
  buffer: Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==', 'base64'),
}

test('an adviser changes picture and tags; a failed change isn’t reported as saved', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.getByRole('button', { name: '我的' }).click()
  const avatar = page.getByRole('button', { name: '头像' })

  async function choosePicture() {
    const chooser = page.waitForEvent('filechooser')
    await avatar.click()
    await page.getByRole('button', { name: '确认' }).click()
    await (await chooser).setFiles(picture)
  }
  await controlsAt(merchant.url).failNext({ path: '/uploads' })
  await choosePicture()
  await expect(page.getByText('当前网络异常')).toBeVisible()
  await expect(avatar.locator('img')).toHaveCount(0)

  await choosePicture()
  await expect(page.getByText('修改成功')).toBeVisible()
  await expect(avatar.locator('img')).toHaveAttribute('src', /\/upload\//)
  await expect(page.locator('.profile-bar img')).toHaveAttribute('src', /\/upload\//)

  await page.getByRole('button', { name: '标签' }).click()
  await page.getByLabel('标签1').fill('敏感肌')
  await page.getByLabel('标签3').fill('细心')
  await page.getByRole('button', { name: '返回' }).last().click()
  await page.getByRole('button', { name: '取消' }).click()
  await page.getByRole('button', { name: '保存' }).last().click()
  await expect(page.getByRole('button', { name: '标签 敏感肌 细心' })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('button', { name: '标签 敏感肌 细心' })).toBeVisible()
  await expect(avatar.locator('img')).toHaveAttribute('src', /\/upload\//)
})

test('version notes show only safe HTML', async ({ page, merchant }) => {
  const notes: [html: string, clean: string][] = [
    ['<p style="color: red; position: fixed">一</p>', '<p style="color: red;">一</p>'],
    ['<img alt="二" onerror="window.broken = 1" src="x">', '<img alt="二">'],
    ['<a href="javascript:alert(1)">三</a>', '<a>三</a>'],
    ['<a href="http://a.example">四</a>', '<a>四</a>'],
    ['<a href="https://a.example">五</a>', '<a href="https://a.example" target="_blank" rel="noopener noreferrer">五</a>'],
    ['<a href="data:text/html,<script>alert(1)</script>">六</a>', '<a>六</a>'],
    ['<iframe src="https://a.example"></iframe><form><input></form><script>window.broken = 1</script>', ''],
  ]
  const content = { id: 1, releaseContent: notes.map(([html]) => html).join(''), releaseUrl: 'javascript:alert(1)' }
  await signIn(page, personOf(merchant, 'Head office'))
  await page.goto(mine)
  await page.getByRole('button', { name: '系统升级说明书' }).click()
  await expect(page.getByRole('button', { name: '6.3.0 new' })).toBeVisible()
  await page.route('**/system_version_history/*', route => route.fulfill({ json: { code: 'SUCCESS', content } }))
  await page.getByRole('button', { name: '6.2.1' }).click()

  const shown = page.locator('.rich-text')
  await expect(shown).toContainText('五')
  expect(await shown.innerHTML()).toBe(notes.map(([, clean]) => clean).join(''))
  await expect(page.locator('iframe')).toHaveCount(0)
  expect(await page.evaluate(() => 'broken' in window)).toBe(false)
})

test('signing out works without a connection to the server', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  await page.goto(mine)
  await page.getByRole('button', { name: '退出登录' }).click()
  await controlsAt(merchant.url).goAway({ ms: 1000 })
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByPlaceholder('请输入员工账号')).toBeVisible()
  expect(await page.evaluate(() => localStorage.getItem('qyr_business_token'))).toBeNull()
})

test('after a change of the environment, the app starts again with the sign-in page', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.goto('/#/pagesD/dashboard/mine/system')
  await page.getByRole('button', { name: 'CRM_test' }).click()
  await expect(page.getByText('开发环境设置成功')).toBeVisible()
  await page.waitForEvent('load')
  await expect(page.getByPlaceholder('请输入员工账号')).toBeVisible()
})
