import type { Locator, Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, openCustomer, personOf, signIn, test } from './support/app'
import { takePhoto } from './support/photo'

const numberIn = async (tab: Locator) => Number((await tab.innerText()).match(/\d+/)?.[0] ?? 0)

async function markFace(page: Page) {
  await page.getByRole('button', { name: '标记图片1' }).click()
  const editor = page.getByRole('dialog', { name: '图片标注' })
  const { x, y, width, height } = (await editor.locator('.konvajs-content').boundingBox())!
  await page.mouse.move(x + width * 0.3, y + height * 0.3)
  await page.mouse.down()
  await page.mouse.move(x + width * 0.6, y + height * 0.5, { steps: 5 })
  await page.mouse.up()
  await editor.getByRole('button', { name: '保存' }).click()
  await expect(editor).toBeHidden()
}

test('a reminder opens the requested log and returns after it is written', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  // newer messages may have replaced it on the home page
  await page.locator('.push-section').getByText('更多').click()
  const messages = page.locator('.activity')
  await messages.getByRole('button', { name: /请填写顾清扬.*的服务日志/ }).click()
  const form = page.getByRole('dialog', { name: '填写服务日志' })
  await expect(form.locator('.visit-head b')).toHaveText('顾清扬')
  await form.getByRole('radio').first().click()
  await form.getByLabel('护理过程与反馈').fill('补水后泛红减轻')
  await form.getByRole('button', { name: '发表日志' }).click()
  await expect(messages).toBeVisible()

  await page.goBack()
  await openCustomer(page, '13900000011')
  await page.getByRole('tab', { name: '日志' }).click()
  const log = page.getByRole('article').filter({ hasText: '补水后泛红减轻' })
  await expect(log).toBeVisible()
  await log.getByRole('button', { name: '更多' }).click()
  await page.getByRole('button', { name: '置顶', exact: true }).click()
  await expect(log.getByText('置顶')).toBeVisible()
  await log.getByRole('button', { name: '更多' }).click()
  await page.getByRole('button', { name: '编辑' }).click()
  const editor = page.getByRole('dialog', { name: '编辑日志' })
  await editor.getByLabel('护理过程与反馈').fill('补水后泛红减轻，下周再看')
  await editor.getByRole('button', { name: '发表日志' }).click()
  await expect(page.getByText('补水后泛红减轻，下周再看')).toBeVisible()
})

test('a beautician writes several logs in a row although the network fails and the app is closed in between', async ({
  page,
  merchant,
}) => {
  const beautician = personOf(merchant, 'Beautician')
  await controlsAt(merchant.url).deleteLogs(beautician)
  await signIn(page, beautician)
  await page.getByText('更多', { exact: true }).first().click()
  await page.getByRole('button', { name: '服务日志', exact: true }).click()
  await page.getByRole('button', { name: /日期/ }).click()
  await page.getByRole('button', { name: '上月', exact: true }).click()
  const [waiting, written] = [page.getByRole('tab', { name: '待填写' }), page.getByRole('tab', { name: '已填写' })]
  await expect.poll(() => numberIn(waiting)).toBeGreaterThan(3)
  const before = [await numberIn(waiting), await numberIn(written)]

  const form = page.getByRole('dialog', { name: '填写服务日志' })
  const send = form.getByRole('button', { name: '发表日志' })
  const next = page.getByRole('button', { name: '下一条' })
  const customer = form.locator('.visit-head b')
  const seen: string[] = []

  await test.step('the first log', async () => {
    await page.getByRole('button', { name: '填写日志' }).first().click()
    seen.push(await customer.innerText())
    await form.getByRole('radio', { name: '偏干' }).click()
    await send.click()
    await expect(page.getByText('护理过程与反馈是必填项')).toBeVisible()
    await form.getByRole('textbox').fill('两颊泛红比上次减轻')
  })

  await test.step('the app is closed while another template is tried', async () => {
    await form.getByRole('button', { name: '更多日志' }).click()
    await page.getByRole('dialog', { name: '选择日志' }).getByRole('button', { name: '疗程全程记录' }).click()
    await form.getByLabel('护理过程与反馈').fill('疗程第三次')
    await page.reload()
    await page.getByRole('button', { name: /日期/ }).click()
    await page.getByRole('button', { name: '上月', exact: true }).click()
    await page.getByRole('button', { name: '填写日志' }).first().click()
    await expect(customer).toHaveText(seen[0]!)
    await expect(form.getByLabel('护理过程与反馈')).toHaveValue('疗程第三次')
    await form.getByRole('button', { name: '面部护理日志' }).click()
    await expect(form.getByRole('textbox')).toHaveValue('两颊泛红比上次减轻')
    await expect(form.getByRole('radio', { name: '偏干' })).toBeChecked()
    await send.click()
    await next.click()
  })

  await test.step('another log with pictures and a marked face', async () => {
    await expect(form.getByRole('status')).toBeHidden()
    seen.push(await customer.innerText())
    await form.getByRole('button', { name: '更多日志' }).click()
    await page.getByRole('dialog', { name: '选择日志' }).getByRole('button', { name: '疗程全程记录' }).click()
    await form.getByRole('radio', { name: '疗程中' }).click()
    await markFace(page)
    const chooser = page.waitForEvent('filechooser')
    await form
      .getByRole('button', { name: /选择图片|添加图片/ })
      .first()
      .click()
    await (await chooser).setFiles([await takePhoto(page, 300, 400), await takePhoto(page, 300, 400)])
    await expect(form.getByRole('button', { name: '图片2', exact: true })).toBeVisible()
    await form.getByLabel('护理过程与反馈').fill('前后对比明显')
    await send.click()
    await next.click()
  })

  await test.step('the last log for today', async () => {
    seen.push(await customer.innerText())
    await form.getByRole('radio', { name: '疗程中' }).click()
    await form.getByLabel('护理过程与反馈').fill('下次做舒缓')
    await page.route(/\/log\?requestId/, route => route.fetch().then(() => route.abort()), { times: 2 })
    await send.click()
    await page.getByRole('button', { name: '取消', exact: true }).click()
    await expect(form).toBeHidden()
  })

  await test.step('a log that is closed while it is being sent', async () => {
    await expect.poll(() => numberIn(waiting)).toBe(before[0]! - 3)
    await page.getByRole('button', { name: '填写日志' }).first().click()
    await form.getByRole('radio', { name: '疗程中' }).click()
    await form.getByLabel('护理过程与反馈').fill('皮肤稳定')
    await controlsAt(merchant.url).delayNext({ path: '/log', ms: 1500 })
    await send.click()
    await page.goBack()
    await expect(form).toBeHidden()
  })

  await expect.poll(() => numberIn(waiting)).toBe(before[0]! - 4)
  expect(await numberIn(written)).toBe(before[1]! + 4)
  await written.click()
  /** Scrolls down until a log with the text is visible, and unfolds the logs on the way. */
  async function findLog(text: string) {
    const log = page.getByRole('article').filter({ hasText: text })
    const list = page.locator('.refresh-list')
    await list.evaluate(scroller => scroller.scrollTo(0, 0))
    await expect(async () => {
      for (const more of await page.getByRole('button', { name: '查看更多' }).all()) await more.click({ timeout: 1000 })
      if (!(await log.count())) await list.evaluate(scroller => scroller.scrollBy(0, 400))
      await expect(log).toBeVisible({ timeout: 1000 })
    }).toPass()
    return log
  }
  const log = await findLog('前后对比明显')
  await expect(log).toContainText(seen[1]!)
  await expect(log.getByRole('button', { name: '图片2', exact: true })).toBeVisible()
  await expect(log.getByRole('img', { name: '重点部位标记' }).first()).toHaveAttribute('src', /upload/)
  await findLog('下次做舒缓')
})
