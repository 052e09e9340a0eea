import type { Page } from '@playwright/test'
import type { Merchant, Person } from '../../tools/steps/merchant.mjs'

/** Opens the simulated WeCom client as an employee. The app is beside the first chat; `tool` selects another page of it. */
export async function openBesideChat(page: Page, merchant: Merchant, { mobile }: Pick<Person, 'mobile'>, tool?: string) {
  await page.setViewportSize({ width: 1000, height: 812 })
  await page.goto(`${merchant.wecomClientUrl}?as=${mobile}`)
  if (tool) await page.locator('#tool').selectOption({ label: tool })
  const dialog = page.locator('dialog')
  return {
    app: page.frameLocator('iframe'),
    messages: page.locator('#messages li'),
    setManner: (manner: 'answers' | 'asks' | 'silent') => page.locator('#manner').selectOption(manner),
    /** Confirms or cancels a message that the app wants to send. */
    answer: (name: 'Send' | 'Cancel') => dialog.getByRole('button', { name }).click(),
    openChat: (name: string) => page.locator('#chats').getByRole('button', { name }).click(),
  }
}
