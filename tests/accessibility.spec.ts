import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Locator, Page } from '@playwright/test'
import type * as Axe from 'axe-core'
import { expect, openCustomer, personOf, signIn, test } from './support/app'

const axePath = createRequire(import.meta.url).resolve('axe-core/axe.min.js')
const criteria = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa']

/** Returns the elements on the screen that break a rule of WCAG 2.2 AA, with the rule. */
async function findBarriers(page: Page) {
  await page.evaluate(readFileSync(axePath, 'utf8'))
  return page.evaluate(async criteria => {
    const { axe } = window as unknown as { axe: typeof Axe }
    const { violations, passes } = await axe.run({ runOnly: criteria })
    // If the page counts as hidden, no rule finds anything.
    if (!passes.some(({ id }) => id === 'color-contrast')) return ['no visible text']
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
  }, criteria)
}

test('home, the board, a customer, a form and a chat can be used by people who see badly or not at all', async ({ page, merchant }) => {
  const beautician = personOf(merchant, 'Beautician')
  // Repeated, because texts are pale while a page fades in.
  const check = async (name: string) => expect.poll(() => findBarriers(page), { message: name }).toEqual([])

  await signIn(page, beautician)
  await expect(page.getByRole('heading', { name: beautician.name })).toBeVisible()
  await check('home')

  await page.getByText('预约', { exact: true }).first().click()
  await expect(page.locator('.booking-block').first()).toBeVisible()
  await check('board')
  await page.goBack()

  await openCustomer(page, '13900000011')
  await expect(page.getByRole('button', { name: '详细档案', exact: true })).toBeVisible()
  await check('customer')

  await page.getByRole('tab', { name: '日志' }).click()
  await page.getByRole('button', { name: '写日志' }).click()
  await expect(page.getByRole('button', { name: '发表日志' })).toBeVisible()
  await check('form')
  await page.goBack()

  await page.getByRole('button', { name: '聊天' }).click()
  await page.getByRole('dialog').getByText('私域消息').click()
  await page.getByText('徐汇店小美').click()
  await expect(page.getByRole('log').getByRole('button', { name: '消息操作' }).last()).toBeAttached()
  await check('chat')
})

async function tabTo(target: Locator) {
  await target.waitFor()
  const isFocused = () => target.evaluate(element => element === document.activeElement)
  for (let presses = 0; presses < 30 && !(await isFocused()); presses++) await target.page().keyboard.press('Tab')
  await expect(target).toBeFocused()
}

test('a booking opens and a table is read by keyboard alone', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  await tabTo(page.getByRole('button', { name: /预约$/ }).first())
  await page.keyboard.press('Enter')
  await tabTo(page.getByRole('button', { name: /^\d\d:\d\d-/ }).first())
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: '预约详情' })).toBeFocused()

  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.evaluate(() => void (location.hash = '/pagesD/management/targetIndex'))
  const table = page.getByRole('table')
  await tabTo(table.getByRole('button', { name: '自定义列' }))
  await page.keyboard.press('ArrowDown')
  await expect(table.getByRole('row').nth(1).getByRole('button').first()).toBeFocused()
  await page.keyboard.press('Tab')
  await expect(table.locator(':focus')).toHaveCount(0)
})

test('a refused form focuses the field that its message names', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.evaluate(() => void (location.hash = '/pagesA/member/memberSchema?openAdd=true'))
  const form = page.getByRole('dialog', { name: '创建会员' })
  await form.getByRole('textbox', { name: '姓名' }).fill('林晓棠')
  await form.getByRole('textbox', { name: '手机' }).fill('13912345678')
  await expect(form.getByText('请选择部门')).toBeVisible()
  await form.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('请选择顾客来源').last()).toBeVisible()
  await expect(form.getByRole('button', { name: '顾客来源' })).toBeFocused()
})
