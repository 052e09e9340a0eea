import { inspect } from 'node:util'
import { expect, type FrameLocator, type Locator, type Page } from '@playwright/test'
import type { Merchant, Person } from '../../tools/steps/merchant.mjs'
import { dragFinger } from './pointer'
import { test as baseTest } from './servers'

export { expect }

/** Test with the merchant server's pages. Fails on uncaught errors and on requests to other machines. */
export const test = baseTest.extend<{ checksErrors: void }>({
  baseURL: ({ merchant }, use) => use(merchant.url),
  checksErrors: [
    async ({ context }, use) => {
      const errors: string[] = []
      context.on('weberror', error => errors.push(inspect(error.error())))
      context.on('request', request => {
        const { protocol, hostname } = new URL(request.url())
        if (/^(http|ws)/.test(protocol) && hostname !== '127.0.0.1') errors.push(`request to ${request.url()}`)
      })
      await use()
      expect(errors, 'uncaught errors and requests to other machines').toEqual([])
    },
    { auto: true },
  ],
})

export const personOf = (merchant: Merchant, title: string) => merchant.people.find(person => person.title === title)!

/** Fills in the sign-in form and accepts the agreements, without submitting. */
export async function fillSignIn(page: Page | FrameLocator, { mobile, password }: Pick<Person, 'mobile' | 'password'>) {
  await page.getByPlaceholder('请输入员工账号').fill(mobile)
  await page.getByPlaceholder('请输入登录密码').fill(password)
  await page.getByRole('checkbox', { name: '请同意' }).setChecked(true)
}

/** Opens the home page as a demo user, without the sign-in form. */
export async function signIn(page: Page, { mobile }: Pick<Person, 'mobile'>) {
  await page.goto(`/_/as/${mobile}`)
  await page.waitForURL(/dashboard/)
}

/** Opens a customer's page from home by mobile number. The README lists suitable customers. */
export async function openCustomer(page: Page, mobile: string) {
  await page.getByText('顾客', { exact: true }).first().click()
  await page.getByRole('button', { name: '档案号 / 手机号 / 姓名' }).click()
  const search = page.getByRole('dialog', { name: '查找顾客' })
  await search.getByRole('textbox').fill(mobile)
  await search.getByRole('textbox').press('Enter')
  await page
    .getByRole('dialog', { name: '搜索结果' })
    .getByRole('button', { name: mobile.slice(-4) })
    .first()
    .click()
  await page.waitForURL(/memberDetail/)
}

/** Returns the value of the attribute `data-day` for a date, for example "2027/01/31". */
export const dayText = (date: Date) => date.toLocaleDateString('sv').replaceAll('-', '/')

/** Returns the first amount in a text, in fen. */
export async function fenIn(place: Locator) {
  const [amount = ''] = (await place.innerText()).match(/\d[\d,]*(\.\d+)?/) ?? []
  return Math.round(Number(amount.replaceAll(',', '')) * 100)
}

export const pullDown = (page: Page) =>
  dragFinger(
    page,
    [300, 320, 400, 480, 560].map(y => ({ x: 180, y })),
  )
