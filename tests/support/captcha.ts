import type { Page } from '@playwright/test'
import { controlsAt } from '../../merchant/controls/remote'
import type { Merchant } from '../../tools/steps/merchant.mjs'

/** Solves the slider captcha. With `aside`, it misses the correct position by this fraction of the width. */
export async function slideCaptcha(page: Page, merchant: Merchant, token: string, aside = 0) {
  const place = (await controlsAt(merchant.url).solveCaptcha({ token }))! + aside
  const slider = page.getByRole('slider')
  const { x, y, width, height } = (await slider.boundingBox())!
  const middle = y + height / 2
  await page.mouse.move(x + height / 2, middle)
  await page.mouse.down()
  await page.mouse.move(x + height / 2 + place * (width - height), middle, { steps: 5 })
  await page.mouse.up()
}
