import type { Page } from '@playwright/test'
import { test as app } from './app'

export { expect } from './app'

/** A test of the page that shows the kit, which has a build of its own: `npx vite build --mode kit`. */
export const test = app.extend({
  webRoot: [process.env.KIT_ROOT ?? 'dist/kit', { scope: 'worker' }],
})

/** Opens the states of one piece, signed in as head office: `openPiece(page, 'date-picker')`. */
export async function openPiece(page: Page, piece: string) {
  await page.goto(`/_/as/13800000001?to=/gallery.html#/kit?piece=${piece}`)
  await page.waitForURL(/gallery\.html/)
}
