import type { Page } from '@playwright/test'
import { expect, openPiece, test } from './support/kit'

test('a money field accepts only amounts and shows the stored value', async ({ page }) => {
  await openPiece(page, 'money-field')
  const field = page.getByLabel('金额', { exact: true })
  await field.fill('')
  await expect(page.getByText('未填写')).toBeVisible()
  await field.pressSequentially('1234.x5678')
  await expect(page.getByText('123456 分')).toBeVisible()
  await expect(page.getByLabel('价格')).toHaveValue('1234.56')
})

const screen = { width: 375, height: 812 }
const keyboard = 320

/** Two kinds of web views: those that shrink with the keyboard, and those that only change the visual viewport. */
const phones: Record<string, (page: Page, raised: number) => Promise<unknown>> = {
  shrinks: (page, raised) => page.setViewportSize({ ...screen, height: screen.height - raised }),
  'stays as it is': (page, raised) =>
    page.evaluate(height => {
      Object.assign(window.visualViewport!, { height })
      window.visualViewport!.dispatchEvent(new Event('resize'))
    }, screen.height - raised),
}

for (const [kind, raise] of Object.entries(phones)) {
  test(`the keyboard covers no field in a web view that ${kind}`, async ({ page }) => {
    await page.setViewportSize(screen)
    await page.addInitScript(
      size => {
        const seen = Object.assign(new EventTarget(), { ...size, offsetTop: 0 })
        if (size.fakes) Object.defineProperty(window, 'visualViewport', { value: seen })
      },
      { ...screen, fakes: kind !== 'shrinks' },
    )
    await openPiece(page, 'keyboard')

    /** Taps a field at the bottom of the screen and checks that it stays above the keyboard. */
    async function write(label: string, lowest: number) {
      const field = page.getByRole('textbox', { name: label, exact: true })
      await field.click()
      await raise(page, keyboard)
      await expect
        .poll(async () => {
          const box = (await field.boundingBox())!
          return box.y > 44 && box.y + box.height <= lowest
        })
        .toBe(true)
      await raise(page, 0)
    }
    const top = screen.height - keyboard
    await write('顾客12', top - 62)
    await expect(page.getByRole('button', { name: '写备注' })).toBeInViewport()
    await page.getByRole('button', { name: '写备注' }).click()
    await write('备注', top)
  })
}

test('a number can be stepped and typed within its limits', async ({ page }) => {
  await openPiece(page, 'stepper')
  const field = page.getByRole('textbox', { name: '赠送数量' })
  await page.getByRole('button', { name: '增加赠送数量' }).tap()
  await expect(field).toHaveValue('3')
  await field.fill('45')
  await field.blur()
  await expect(field).toHaveValue('30')
  await field.fill('')
  await field.blur()
  await expect(page.getByText('30张，20天')).toBeVisible()
})

test('a long press isn’t a tap, and a tap isn’t a long press', async ({ page }) => {
  await openPiece(page, 'long-press')
  const { x, y } = (await page.getByRole('button', { name: '周二' }).boundingBox())!
  await page.mouse.move(x + 10, y + 10)
  await page.mouse.down()
  await expect(page.getByText('长按周二')).toBeVisible()
  await page.mouse.up()
  await page.getByRole('button', { name: '周三' }).tap()
  await expect(page.getByText('长按周二 点击周三', { exact: true })).toBeVisible()
})

test('a tap on the counter of a text area continues its text', async ({ page }) => {
  await openPiece(page, 'input')
  const area = page.getByPlaceholder('请输入备注')
  await area.fill('对花粉过敏')
  await area.blur()
  await page.getByText('5/200').click()
  await page.keyboard.insertText('，请备好口罩')
  await expect(area).toHaveValue('对花粉过敏，请备好口罩')
})
