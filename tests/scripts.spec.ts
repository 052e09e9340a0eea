import { controlsAt } from '../merchant/controls/remote'
import { expect, personOf, signIn, test } from './support/app'
import { openBesideChat } from './support/wecom'

test('an adviser sends a script and cancels its second message, then changes a text', async ({ page, merchant }) => {
  const { app, messages, setManner, answer } = await openBesideChat(page, merchant, personOf(merchant, 'Adviser'), '话术库')
  const script = app.getByRole('article').filter({ hasText: '新客到店礼' })
  const send = (name = '发送') => script.getByRole('button', { name, exact: true }).click()
  await script.waitFor()
  await setManner('asks')
  await send()
  await app.getByRole('button', { name: '确认发送' }).click()
  await answer('Send')
  await expect(messages).toHaveCount(1)
  await answer('Cancel')
  await expect(app.getByText('取消发送，已发送1条，2条未发送')).toBeVisible()
  await expect(script.getByText('已发送', { exact: true })).toHaveCount(1)
  await expect(script.getByText('未发送', { exact: true })).toHaveCount(2)

  await setManner('answers')
  await send('继续发送')
  await app.getByRole('button', { name: '确认发送' }).click()
  await expect(app.getByText('发送成功')).toBeVisible()
  await expect(messages).toHaveCount(3)
  await expect(messages.last()).toContainText('新客立减50元')

  // A text that was changed for one message doesn't change the script. A cancelled text isn't lost.
  const text = app.getByRole('textbox', { name: '话术内容' })
  await script.getByRole('button', { name: '修改后发送' }).click()
  await text.fill('欢迎您，')
  await app.getByRole('button', { name: '[插入用户昵称]' }).click()
  await setManner('asks')
  await app.getByRole('button', { name: '发送话术' }).click()
  await answer('Cancel')
  await expect(app.getByText('取消发送')).toBeVisible()
  await expect(text).toHaveValue('欢迎您，清扬婉兮')
  await app.getByRole('button', { name: '发送话术' }).click()
  await answer('Send')
  await expect(messages.last()).toHaveText('欢迎您，清扬婉兮')
  await expect(text).toBeHidden()
  await expect(script.getByText('欢迎您第一次到店！')).toBeVisible()

  const greeting = app.getByRole('article').filter({ hasText: '加好友后第一句' })
  await setManner('answers')
  await greeting.getByRole('button', { name: '发送此条' }).click()
  await expect(greeting.getByText('已发送')).toBeVisible()
  await greeting.getByRole('button', { name: '修改后发送' }).click()
  await text.fill('您好，很高兴认识您。<b>护肤</b>问题随时问我')
  await controlsAt(merchant.url).refuseNext({ path: 'chat_speech', message: '您没有修改话术的权限' })
  await app.getByRole('button', { name: '保存话术' }).click()
  await expect(app.getByText('您没有修改话术的权限')).toBeVisible()
  await app.getByRole('button', { name: '保存话术' }).click()
  await expect(greeting.getByText('<b>护肤</b>问题随时问我')).toBeVisible()
  // The chat contains only the old text.
  await expect(greeting.getByText('已发送')).toBeHidden()
})

test('products that are no longer sold are left out, and expired ones need a confirmation', async ({ page, merchant }) => {
  const { app, messages } = await openBesideChat(page, merchant, personOf(merchant, 'Beautician'), '话术库')
  const send = (script: string) =>
    app.getByRole('article').filter({ hasText: script }).getByRole('button', { name: '发送', exact: true }).click()
  await app.getByRole('tab', { name: '护理后关怀' }).click()
  await send('居家护理推荐')
  await app.getByRole('button', { name: '确认发送' }).click()
  await expect(app.getByText('发送成功，紧致眼霜 15g商品未上架！')).toBeVisible()
  await expect(messages).toHaveCount(3)

  await app.getByRole('tab', { name: '活动通知' }).click()
  await send('身体乳特惠')
  await expect(app.getByText('检测到该话术中有已过期的商品，是否继续发送')).toBeVisible()
  await app.getByRole('button', { name: '发送', exact: true }).last().click()
  await app.getByRole('button', { name: '确认发送' }).click()
  await expect(messages).toHaveCount(6)

  await app.getByRole('tab', { name: '商品' }).click()
  await send('紧致眼霜')
  await expect(app.getByText('该商品未上架！')).toBeVisible()
  await expect(messages).toHaveCount(6)
})

test('an employee works through ten reminders, although one can’t be marked at first', async ({ page, merchant }) => {
  const { app, messages, openChat } = await openBesideChat(page, merchant, personOf(merchant, 'Adviser'), '跟进提醒')
  const reminders = app.getByRole('article')
  await expect(reminders).toHaveCount(10)
  await controlsAt(merchant.url).refuseNext({ path: 'sop_history', message: '系统繁忙' })
  const first = reminders.first()
  for (let left = 10; left > 0; left--) {
    const isSingle = (await first.getByRole('button', { name: '发送' }).count()) && (await first.locator('.part').count()) === 1
    await first.getByRole('button', { name: '发送', exact: true }).click()
    if (!isSingle) await app.getByRole('button', { name: '确认发送' }).click()
    // The message was already sent, so only marking the reminder is repeated.
    if (left === 10) await first.getByRole('button', { name: '标记为已发送' }).click()
    await expect(reminders).toHaveCount(left - 1)
  }
  await expect(app.getByText('暂无数据')).toBeVisible()
  await expect(messages).toHaveCount(19)

  await openChat('会员福利群')
  await expect(app.getByText('群SOP提醒')).toBeVisible()
})

test('outside WeCom, each page says what it needs', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  await page.goto('/#/pagesB/library/txtLibs')
  await expect(page.getByText('加好友后第一句')).toBeVisible()
  await expect(page.getByRole('alert')).toContainText('企业微信')
  await page.goto('/#/pagesB/sidePages/sop')
  await expect(page.getByText('请在企业微信中打开与顾客的聊天')).toBeVisible()
  await page.goto('/#/pagesB/sidePages/sopDetail')
  await expect(page.getByText('请在企业微信中打开此页面').last()).toBeVisible()
})
