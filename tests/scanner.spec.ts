import type { Page } from '@playwright/test'
import { encodeQR } from 'qr'
import type { Merchant } from '../tools/steps/merchant.mjs'
import { expect, fillSignIn, personOf, signIn, test } from './support/app'

/** The texts of the codes to scan, by title. */
async function readCodes({ context }: { context: ReturnType<Page['context']> }, merchant: Merchant) {
  const page = await context.newPage()
  await page.goto(`${merchant.url}/_/codes`)
  const codeOf = (title: string) => page.locator('li').filter({ hasText: title }).first()
  return { page, codeOf, textOf: (title: string) => codeOf(title).locator('code').innerText() }
}

/** Holds a code before the browser's camera. */
async function showToCamera(page: Page, text: string) {
  await page.evaluate(
    async svg => {
      const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 480 })
      const picture = new Image()
      picture.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
      await picture.decode()
      const context = canvas.getContext('2d')!
      // The code itself has no background.
      context.fillStyle = 'white'
      context.fillRect(0, 0, canvas.width, canvas.height)
      setInterval(() => context.drawImage(picture, 180, 100, 280, 280), 50)
      navigator.mediaDevices.getUserMedia = async () => canvas.captureStream(20)
    },
    encodeQR(text, 'svg', { border: 4 }),
  )
}

test('an owner signs in on the shop’s computer with the camera', async ({ page, context, merchant }) => {
  const owner = personOf(merchant, 'Shop owner')
  const codes = await readCodes({ context }, merchant)
  await signIn(page, owner)
  await showToCamera(page, await codes.textOf('Sign in on a computer'))
  await page.getByRole('button', { name: '扫一扫' }).click()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(codes.codeOf('Sign in on a computer').locator('output')).toBeEmpty()

  await page.getByRole('button', { name: '扫一扫' }).click()
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page.getByText('扫码登录成功')).toBeVisible()
  await expect(codes.codeOf('Sign in on a computer').locator('output')).toContainText(owner.name)
})

test('without a camera, codes can be typed', async ({ page, context, merchant }) => {
  const codes = await readCodes({ context }, merchant)
  await signIn(page, personOf(merchant, 'Beautician'))
  async function type(text: string) {
    await page.getByRole('button', { name: '扫一扫' }).click()
    await expect(page.getByText('无法使用摄像头')).toBeVisible()
    await page.getByRole('textbox', { name: '编码' }).fill(text)
    await page.keyboard.press('Enter')
  }
  await type('attend@11')
  await expect(page.getByText('二维码格式异常')).toBeVisible()
  await type(await codes.textOf('Sign in on a phone'))
  await expect(page.getByText('你没有权限登录')).toBeVisible()
  await type(await codes.textOf('Product'))
  await expect(page.getByText('售价：¥168')).toBeVisible()
  await page.getByText('我知道了').click()
  await type(await codes.textOf('Customer'))
  await expect(page.getByText('顾清扬').filter({ visible: true }).first()).toBeVisible()
})

test('a scanned address opens the app, which asks once', async ({ page, context, merchant }) => {
  const codes = await readCodes({ context }, merchant)
  const [, uuid, time] = (await codes.textOf('Sign in on a computer')).split('@')
  await signIn(page, personOf(merchant, 'Shop owner'))
  const scanned = `${merchant.url}/crm?event=login&uuid=${uuid}&timestamp=${time}`
  const open = async () => {
    await page.goto('about:blank')
    await page.goto(`${merchant.url}/#/pagesD/dashboard/index/index?scene=1011&q=${encodeURIComponent(scanned)}`)
    await expect(page.getByRole('button', { name: '扫一扫' })).toBeVisible()
  }
  await open()
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page.getByText('扫码登录成功')).toBeVisible()
  // The home page requests the adverts last. By then, it has handled the scanned code.
  const adverts = page.waitForResponse('**/platform_admin/advert?**')
  await open()
  await adverts
  await expect(page.getByRole('button', { name: '登录', exact: true })).toBeHidden()
})

test('a scanned address that opens the app before the sign-in is handled after it', async ({ page, context, merchant }) => {
  const codes = await readCodes({ context }, merchant)
  const [, uuid, time] = (await codes.textOf('Sign in on a computer')).split('@')
  const scanned = `${merchant.url}/crm?event=login&uuid=${uuid}&timestamp=${time}`
  await page.goto(`${merchant.url}/#/?scene=1011&q=${encodeURIComponent(scanned)}`)
  await fillSignIn(page, personOf(merchant, 'Shop owner'))
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page.getByText('确认在该电脑上登录吗？')).toBeVisible()
})

test('WeCom’s scanner reads codes of the mini program', async ({ page, context, merchant }) => {
  const codes = await readCodes({ context }, merchant)
  const code = await codes.textOf('code of the mini program')
  page.on('dialog', dialog => dialog.accept(code))
  await page.goto(merchant.wecomUrl)
  await page.getByRole('button', { name: personOf(merchant, 'Adviser').name }).click()
  await page.getByRole('button', { name: '扫一扫' }).click()
  // The first check-in asks to link the account.
  await expect(page.getByText('您正在操作绑定帐号').or(page.getByText('打卡成功'))).toBeVisible()
})
