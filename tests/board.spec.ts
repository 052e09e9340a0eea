import type { Page } from '@playwright/test'
import { expect, personOf, signIn, test } from './support/app'
import { dragFinger } from './support/pointer'

/** Height of an hour on the board in pixels. */
const hour = 128
/** Waits until a long press has selected a time or an entry, which then follows the finger. */
const isHeld = (page: Page) => expect(page.locator('.day-view.isHolding')).toBeVisible()
/** Finds four free hours near the beginning of the day, which the board then shows. Returns the middle of the employee's column and the position of the start. */
const findGap = (page: Page) =>
  page.evaluate(async hour => {
    document.querySelector('.day-view')!.scrollTo({ top: 0 })
    // The board renders the visible columns in the next frame.
    await new Promise(requestAnimationFrame)
    const blocks = [...document.querySelectorAll('.booking-block, .off')].map(each => each.getBoundingClientRect())
    const field = document.querySelector('.field')!.getBoundingClientRect()
    const heads = [...document.querySelectorAll('.column-head')].map(each => each.getBoundingClientRect()).slice(1)
    for (const { left, width } of heads) {
      const x = left + width / 2
      for (let y = field.top + hour; y < 320; y += hour / 2) {
        const isFree = !blocks.some(block => block.left < x && block.right > x && block.top < y + 4 * hour && block.bottom > y)
        if (isFree && x > 60 && x < 330) return [x, y] as [number, number]
      }
    }
    return undefined
  }, hour)

/** Opens the board on a day on which an employee has four free hours. Returns their position. */
async function openGap(page: Page, merchant: Parameters<typeof personOf>[0]) {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.getByText('预约', { exact: true }).first().click()
  let gap: [number, number] | undefined
  for (let days = 0; !gap && days < 20; days++) {
    await page.getByRole('button', { name: '后一天' }).click()
    await expect(page.getByRole('button', { name: /周.$/ })).toBeVisible()
    await expect(page.getByRole('status', { name: '加载中' })).toBeHidden()
    gap = await findGap(page)
  }
  return gap!
}

test('an hour is blocked, moved, extended and released by touch', async ({ page, merchant }) => {
  const [x, top] = await openGap(page, merchant)
  const busy = page.locator('.booking-block', { hasText: '占用' }).last()
  const place = async () => {
    const box = await busy.boundingBox()
    return box && [Math.round((box.y - top) / (hour / 4)), Math.round(box.height / (hour / 4))]
  }

  await test.step('block an hour', async () => {
    await dragFinger(page, [{ x, y: top + 10 }], () => isHeld(page))
    await page.getByText('新建占用').click()
    await expect(page.getByText('占用成功')).toBeVisible()
    expect(await place()).toEqual([0, 1])
    await dragFinger(page, [
      { x, y: top + hour / 4 + 8 },
      { x, y: top + hour / 2 },
      { x, y: top + hour + 8 },
    ])
    await expect.poll(place).toEqual([0, 4])
  })
  await test.step('moving without a long press scrolls', async () => {
    // On a busy machine, the browser may handle the touch so late that it doesn't scroll.
    await expect(async () => {
      await dragFinger(page, [
        { x, y: top + 100 },
        { x, y: top + 60 },
        { x, y: top - 20 },
      ])
      await expect.poll(() => page.locator('.day-view').evaluate(each => each.scrollTop), { timeout: 2000 }).toBeGreaterThan(30)
    }).toPass()
    // Wait until scrolling has stopped.
    await expect
      .poll(() =>
        page.locator('.day-view').evaluate(async each => {
          each.scrollTo({ top: 0 })
          await new Promise(resolve => setTimeout(resolve, 200))
          return each.scrollTop
        }),
      )
      .toBe(0)
  })
  await test.step('move it by an hour', async () => {
    await dragFinger(
      page,
      [
        { x, y: top + 50 },
        { x, y: top + 90 },
        { x, y: top + 50 + hour },
      ],
      () => isHeld(page),
    )
    await expect(page.getByText('修改占用成功！')).toBeVisible()
    await expect.poll(place).toEqual([4, 4])
  })
  await test.step('a long press doesn’t move it, and its end can be dragged', async () => {
    await dragFinger(page, [{ x, y: top + hour + 60 }], () => isHeld(page))
    expect(await place()).toEqual([4, 4])
    await dragFinger(page, [
      { x, y: top + 2 * hour + 8 },
      { x, y: top + 2 * hour + 40 },
      { x, y: top + 2.5 * hour + 8 },
    ])
    await expect.poll(place).toEqual([4, 6])
  })
  await test.step('release the time', async () => {
    await busy.click()
    await page.getByText('取消占用').click()
    await expect(page.getByText('取消占用成功！')).toBeVisible()
    await expect(busy).toBeHidden()
  })
})

test('an hour can be blocked with the mouse, and the next click still works', async ({ page, merchant }) => {
  const [x, top] = await openGap(page, merchant)
  await page.mouse.move(x, top + 10)
  await page.mouse.down()
  await isHeld(page)
  await page.mouse.move(x, top + hour - 10)
  await page.mouse.up()
  await page.getByText('新建占用').click()
  await expect(page.getByText('占用成功')).toBeVisible()
})

test('the first employee is visible on days with and without unassigned bookings', async ({ page, merchant }) => {
  const beautician = personOf(merchant, 'Beautician')
  const noon = new Date().setHours(12, 0, 0, 0)
  let content = [1, 2].map(id => ({
    id,
    startTime: noon,
    endTime: noon + 3_600_000,
    createTs: noon,
    isOccupy: 'N',
    status: 'NORMAL',
    customer: { name: '李娜' },
  }))
  await page.route(/reservation\/\d+\/reservation\?/, route => route.fulfill({ json: { code: 'SUCCESS', success: true, content } }))
  const column = page.locator('.column-head', { hasText: beautician.name })
  for (const person of [beautician, personOf(merchant, 'Shop owner')]) {
    await signIn(page, person)
    await page.getByText('预约', { exact: true }).first().click()
    await expect(column).toBeInViewport({ ratio: 1 })
  }

  content = []
  await page.getByRole('button', { name: '后一天' }).click()
  await expect(page.getByRole('button', { name: '未指定' })).toHaveAttribute('aria-expanded', 'false')
  await expect(column).toBeInViewport({ ratio: 1 })
})

test('a day on which the shop is closed is marked in the calendar, and the board says so', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  await page.getByText('预约', { exact: true }).first().click()
  await page.getByRole('button', { name: /周.$/ }).click()
  await page.getByRole('button', { name: /公休$/ }).first().click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('全员公休，当天不可预约')).toBeVisible()
  await page.locator('.field').click()
  await expect(page.getByText('当前时间不可预约')).toBeVisible()
})

test('going back works while the board is loading', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.route('**/reservation_panel**', () => undefined)
  await page.getByText('预约', { exact: true }).first().click()
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible()
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.getByRole('button', { name: '我的' })).toBeVisible()
})

test('the week view lists a day’s bookings of all employees, and opens them', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.getByText('预约', { exact: true }).first().click()
  await page.getByRole('button', { name: '周', exact: true }).click()
  await page.locator('.week-view').evaluate(view => view.scrollTo({ left: 500 }))
  await page.getByRole('button', { name: /^未指定员工的预约/ }).click()
  await expect(page.locator('.week-view .nobody')).toBeInViewport({ ratio: 1 })
  const day = page
    .locator('.week-view .day')
    .filter({ has: page.locator('.booking') })
    .first()
  const name = await day.locator('.booking .cut').first().innerText()
  await day.getByRole('button', { name: /周.的预约$/ }).click()
  await page.getByRole('dialog').getByRole('button', { name }).first().click()
  await page.waitForURL(/appointmentInfo/)
  await expect(page.getByText(name).locator('visible=true').first()).toBeVisible()
})
