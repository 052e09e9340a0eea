import type { Page } from '@playwright/test'
import type { Merchant, Person } from '../../tools/steps/merchant.mjs'

/** Opens the simulated client of WeCom as an employee, with a page of the app beside the first chat. */
export async function openBesideChat(page: Page, merchant: Merchant, { mobile }: Pick<Person, 'mobile'>, tool: string) {
  await page.setViewportSize({ width: 1000, height: 812 })
  await page.goto(`${merchant.wecomClientUrl}?as=${mobile}`)
  await page.locator('#tool').selectOption({ label: tool })
  const dialog = page.locator('dialog')
  return {
    app: page.frameLocator('iframe'),
    /** What was sent to the open chat. */
    messages: page.locator('#messages li'),
    setManner: (manner: 'answers' | 'asks' | 'silent') => page.locator('#manner').selectOption(manner),
    /** Answers the client's question whether to send a message. */
    answer: (name: 'Send' | 'Cancel') => dialog.getByRole('button', { name }).click(),
    openChat: (name: string) => page.locator('#chats').getByRole('button', { name }).click(),
  }
}
