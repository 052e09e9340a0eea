import type { Page } from '@playwright/test'

export { expect, test } from './app'

/** Opens a component in the gallery as head office: `openPiece(page, 'date-picker')`. */
export async function openPiece(page: Page, piece: string) {
  await page.goto(`/_/as/13800000001?to=/gallery.html#/kit?piece=${piece}`)
  await page.waitForURL(/gallery\.html/)
}
