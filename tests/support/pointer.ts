import type { Locator, Page } from '@playwright/test'

export interface Point {
  x: number
  y: number
}

export async function middleOf(element: Locator): Promise<Point> {
  const { x, y, width, height } = (await element.boundingBox())!
  return { x: x + width / 2, y: y + height / 2 }
}

/** Returns points on a straight line, for moving the finger in several steps. */
export const lineBetween = (start: Point, end: Point): Point[] =>
  [0, 0.1, 0.4, 0.7, 1].map(share => ({ x: start.x + (end.x - start.x) * share, y: start.y + (end.y - start.y) * share }))

/** Touches the first point, moves the finger to the others and lifts it. The finger starts to move when `held` resolves. */
export async function dragFinger(page: Page, [start, ...path]: Point[], held?: () => Promise<unknown>) {
  const client = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', point?: Point) =>
    client.send('Input.dispatchTouchEvent', { type, touchPoints: point ? [point] : [] })
  await touch('touchStart', start)
  await held?.()
  for (const point of path) await touch('touchMove', point)
  await touch('touchEnd')
  await client.detach()
}

/** Draws a line on a canvas with the mouse. The points are fractions of the canvas's width and height. */
export async function drawLine(page: Page, canvas: Locator, from: [number, number], to: [number, number]) {
  const { x, y, width, height } = (await canvas.boundingBox())!
  await page.mouse.move(x + width * from[0], y + height * from[1])
  await page.mouse.down()
  await page.mouse.move(x + width * to[0], y + height * to[1], { steps: 5 })
  await page.mouse.up()
}
