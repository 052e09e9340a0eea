import type { Page } from '@playwright/test'
import { build, type Rolldown } from 'vite'
import { expect, getPhone, test } from './support/phone'

/** Tests all bridge requests from the bridge's test page; the panel simulates the user. */

/** A request (a button of the test page, or an event with parameters), the user's taps on the phone, and the response. */
type Case = [asked: string | [event: string, params?: unknown], taps: string[], answer: RegExp | string]

const success = '"success"'
const doneWrapped = '{"data":"success"}'
const refused = '调用失败:没有数据'

const pictures: Case[] = [
  [['barcodeScanner'], ['拒绝'], '{"text":"","scanType":""}'],
  ['选择多张图片', ['允许', 'Portrait', 'Screenshot', '完成'], /^\["\/app\/doc\/cache\/[\w-]+\.jpg","\/app\/doc\/cache\/[\w-]+\.jpg"\]$/],
  [['imagePicker.getPictures', { maximumImagesCount: 1, width: 100 }], ['Portrait'], /"base64":\["\/9j\//],
  [['imagePicker', { source: 'All', size: [[200, 200]] }], ['从相册选择', 'Portrait', '完成'], /\.jpg","base64":"\/9j\//],
  [['imagePicker', { source: 'photoLibrary' }], ['取消'], refused],
  ['选择图片并裁剪', ['Treatment room', '完成'], /^"iVBORw0KGgo/],
  [['cropImage'], ['Small picture', '完成'], /^{"paths":\["\/app.*"base64":\["iVBORw0KGgo/],
  ['选择视频', ['从相册选择', '录制一秒'], /^\[{"uri":"\/app.*webm","size":\d{3,},"thumb":"iVBORw0KGgo/],
  ['保存base64图片', [], /album\/\d+-test\.png/],
  [['saveBase64Image', { data: 'no picture', prefix: '海报' }], [], refused],
  ['保存网络图片', [], /save_img_tmp-\d+\.png"$/],
  ['保存本地图片', [], '"_www/static/logo.png"'],
  [['saveImage', { url: 'd:\\1.png' }], [], refused],
  ['读取文件', [], /qyr_app_CRM/],
  [['readFile', { filePath: '../bridge.js' }], [], refused],
]

const outside: Case[] = [
  ['支付宝支付', ['完成'], success],
  ['微信支付', ['取消'], '调用失败:weixinpay failed'],
  [['openBrowser', { url: 'https://quorvia.example/?a=1&b=2' }], [], success],
]

const calls: Case[] = [
  [['getCurrentCallState'], [], /"callState":"idle"/],
  ['获取sim卡信息', [], /"simIndex":1/],
  ['发送短信', [], success],
  ['获取电话麦克风状态', [], /"muted":false/],
  [['setMicMute', { muted: true }], [], /"muted":true/],
  [['isDefaultCall'], [], 'true'],
  [['setDefaultCall'], [], success],
  ['静默来电', [], success],
  ['拨打电话', [], success],
  [['getCurrentCallState'], [], /"incomingNumber":"10086","callState":"offhook"/],
  ['挂断电话', [], success],
  ['接听电话', [], success],
  ['取消监听电话', [], success],
]

const device: Case[] = [
  ['获取h5版本信息', [], /"appid":"qyr_app_CRM"/],
  [['appMetadata'], [], /^{"token":"phone-\d+"}$/],
  [['startRecord'], ['拒绝'], refused],
  [['endRecord'], [], refused],
  ['获取录音对象', [], '{}'],
  [['setScreenBrightness', { value: 0.5 }], [], doneWrapped],
  ['获取屏幕亮度', [], '0.5'],
  ['保持屏幕常亮', [], 'on'],
  ['关闭屏幕常亮', [], 'off'],
  [['changeOrientation', { orientation: 'portrait-primary' }], [], success],
  [['setBadgeNumber', { number: 3 }], [], doneWrapped],
  [['showLoading', { title: '请稍候' }], [], success],
  [['hideLoading'], [], success],
  [['changeAppInfo', {}], [], refused],
  [['changeAppInfo', { appid: '../other' }], [], refused],
  [['changeAppInfo', { appid: 'qyr_other' }], [], success],
  [['removeAppInfo'], [], success],
  [['watchPush'], [], 'Unknown Event: watchPush'],
]

async function openTestPage(page: Page, url: string) {
  await page.goto(url)
  const phone = getPhone(page)
  const { app, webView } = phone

  async function open() {
    await webView.getByRole('button', { name: '登录' }).waitFor()
    await phone.tap('Bridge')
    await webView.getByLabel('event:').waitFor()
    await expect.poll(() => webView.locator('body').evaluate(() => (window as { device?: { inited?: boolean } }).device?.inited)).toBe(true)
  }
  await open()

  async function ask(asked: Case[0]) {
    if (typeof asked === 'string') {
      const button = webView.getByRole('button', { name: asked, exact: true })
      // keeps the button away from the phone's status bar, which would receive the tap
      await button.evaluate(element => element.scrollIntoView({ block: 'center' }))
      return button.click()
    }
    const [event, params = null] = asked
    await webView.getByLabel('event:').fill(event)
    await webView.getByLabel('params:').fill(JSON.stringify(params))
    await webView.getByRole('button', { name: '自定义事件' }).click()
  }

  async function hear(answer: RegExp | string) {
    await expect(app.getByRole('alertdialog').locator('p')).toHaveText(answer)
    await app.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  }

  return { ...phone, open, ask, hear, log: page.locator('section', { hasText: 'What the phone did' }) }
}

for (const [name, cases] of Object.entries({ pictures, outside, calls, device })) {
  test(`the phone handles requests: ${name}`, async ({ page, phoneUrl }) => {
    const { ask, tap, hear } = await openTestPage(page, phoneUrl)
    for (const [asked, taps, answer] of cases) {
      await test.step(`${asked}`, async () => {
        await ask(asked)
        await tap(...taps)
        await hear(answer)
      })
    }
  })
}

test('a share goes to the target chosen in the popup, and the popup can be closed instead', async ({ page, phoneUrl }) => {
  const { app, ask, tap, hear, log } = await openTestPage(page, phoneUrl)
  const close = () => app.getByRole('button', { name: '取消分享' }).click()

  await ask('分享图文给好友')
  await tap('允许')
  await app.getByRole('button', { name: '微信好友' }).click()
  await tap('完成')
  await hear(success)
  await close()

  await ask('分享到朋友圈')
  await close()
  await hear(refused)

  // WeChat doesn't always report a result, so returning to the app counts as success
  await ask('分享文字给好友')
  await app.getByRole('button', { name: '朋友圈' }).click()
  await tap('Lock', 'Unlock', '取消')
  await hear(success)
  await close()

  await ask('打开小程序')
  await expect(log).toContainText('Opens the mini program')
})

test('a call is reported when it rings, is answered and ends', async ({ page, phoneUrl }) => {
  const { ask, tap, hear } = await openTestPage(page, phoneUrl)
  await ask('监听电话')
  for (const [button, state] of [
    ['Ring', 'ringing'],
    ['Take', 'offhook'],
    ['End', 'idle'],
  ] as const) {
    await tap(button)
    await hear(`{"incomingNumber":"13912345678","callState":"${state}"}`)
  }
})

test('a banner explains the microphone permission, and the page gets the recording', async ({ page, phoneUrl }) => {
  const { app, ask, tap, hear } = await openTestPage(page, phoneUrl)
  const banner = app.getByText('录音权限说明')
  await ask('开始录音')
  await expect(banner).toBeVisible()
  await tap('允许')
  await hear('success')
  await expect(banner).toBeHidden()
  await ask('停止录音')
  await hear(/"duration":\d+.*"audioContent":"data:audio/)
})

test('requests without a response are carried out, too', async ({ page, phoneUrl }) => {
  const { app, webView, open, ask, tap, log } = await openTestPage(page, phoneUrl)
  await ask(['executeCommand', ['ls']])
  await expect(log).toContainText('Runs 1 command')
  await ask(['openSetting'])
  await expect(log).toContainText('Opens the settings')

  await ask(['setVolume', 1])
  await expect(page.getByRole('meter', { name: '音量' })).toHaveAttribute('aria-valuenow', '6')

  await ask(['checkNotification'])
  await page.getByLabel('Notices: refuse').check({ force: true })
  for (const [event, text] of [
    ['checkNotification', '您没有开启通知权限'],
    ['openIgnoreBatteryDlg', '您没有关闭电池优化'],
  ]) {
    await ask([event!])
    await expect(app.getByRole('alertdialog')).toContainText(text!)
    await app.getByRole('button', { name: '去设置' }).click()
  }
  await expect(log).toContainText('Opens the battery settings')

  const heard = webView
    .locator('body')
    .evaluate(
      () =>
        new Promise(resolve =>
          document.addEventListener('serialportdata', event => resolve((event as CustomEvent & { data: string }).data)),
        ),
    )
  await ask(['setSerialPort', {}])
  await page.getByLabel('Serial data').fill(`it's "1"`)
  await page.locator('section', { hasText: 'More' }).getByRole('button', { name: 'Send' }).click()
  expect(await heard).toBe(`it's "1"`)

  await ask('打开内部浏览器')
  await expect(app.frameLocator('.browser iframe').getByText('用心记住每一位顾客')).toBeVisible()
  await tap('Back')

  await ask('postMessage')
  await expect(app.getByText('message', { exact: true })).toBeVisible()
  await ask('退出应用')
  await tap('Open the app')
  await open()
  await ask('切换h5版本')
  await expect(webView.getByRole('button', { name: '登录' })).toBeVisible()
})

/** Bundles a module of the web app as a script that assigns its exports to a global variable. */
async function scriptOf(entry: string, name: string) {
  const built = await build({
    configFile: false,
    logLevel: 'warn',
    build: { write: false, lib: { entry, name, formats: ['iife'] } },
  })
  return (built as Rolldown.RolldownOutput[])[0]!.output[0].code
}

test('the web app’s own functions get a picture and set the badge', async ({ page, phoneUrl }) => {
  type Call = (take: (answer: unknown) => void, fail: (reason: unknown) => void) => void
  await page.goto(phoneUrl)
  const { tap, webView } = getPhone(page)
  await webView.getByRole('button', { name: '登录' }).waitFor()
  const app = page.frames().find(frame => frame.url().includes('/hybrid/html/'))!
  await app.addScriptTag({ content: await scriptOf('web/core/phone/plugin.ts', 'plugin') })
  const run = (call: string) => app.evaluate(call => new Promise((0, eval)(call) as Call), call)

  const picture = run('(take, fail) => plugin.nativeImagePicker({ sourceType: "All", imgSize: [1024, 1024] }, take, fail)')
  await tap('从相册选择', '允许', 'Portrait', '完成')
  const size = await app.evaluate(
    async data => {
      const image = new Image()
      image.src = `data:image/jpeg;base64,${data}`
      await image.decode()
      return [image.naturalWidth, image.naturalHeight]
    },
    await picture,
  )
  expect(size).toEqual([1024, 1024])

  await app.evaluate('plugin.nativeSetBadge(5)')
  await tap('Close the app')
  await expect(page.getByRole('button', { name: 'Quorvia' })).toContainText('5')
})
