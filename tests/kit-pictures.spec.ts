/*
 * Checks choosing, uploading, viewing, drawing on and signing pictures, from the tap on a button
 * to the picture that results. Photos are made in the page by takePhoto and handed to the file
 * chooser by choose, while drawLine supplies the strokes for drawings and signatures. Results are
 * judged by the pixels of the finished picture, through sizeOf and isRedAt, as well as by what the
 * page says. Failures are arranged before the action they are meant to hit, through the merchant's
 * controls or a route.
 */
import type { Locator, Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, openPiece, test } from './support/kit'
import { takePhoto } from './support/photo'
import { drawLine } from './support/pointer'

const sizeOf = (picture: Locator) =>
  picture.evaluate(async (image: HTMLImageElement) => {
    // The natural size is 0 until the picture has loaded, so decoding comes first. Natural sizes
    // are those of the file, whatever the layout makes of them.
    await image.decode()
    return [image.naturalWidth, image.naturalHeight]
  })

type Files = Awaited<ReturnType<typeof takePhoto>>[]

async function choose(page: Page, button: Locator, files: Files) {
  // The wait starts before the click, because an event that fires earlier than its listener is
  // lost. It is awaited only after the click, which causes it.
  const chooser = page.waitForEvent('filechooser')
  await button.click()
  await (await chooser).setFiles(files)
}

test('photos are scaled and rotated, and failed uploads can be retried', async ({ page, merchant }) => {
  await openPiece(page, 'image-uploader')
  const card = page.locator('[data-part=record]')
  const events = page.locator('.events')
  const photos = [await takePhoto(page, 3000, 4000), await takePhoto(page, 300, 400), await takePhoto(page, 300, 400)]
  // Two of the three uploads fail, which gives the message below its numbers: 1 uploaded, 2
  // failed.
  await controlsAt(merchant.url).failNext({ path: '/uploads', times: 2 })
  await choose(page, card.getByRole('button', { name: '选择图片' }), photos)
  await expect(page.getByRole('alert')).toContainText('已上传1张图片，2张图片上传失败，请重新上传')

  // The tokens expire between the failure and the retry, so the retry has to cope with that too,
  // without the user noticing.
  await controlsAt(merchant.url).expireTokens({ mobile: '13800000001' })
  await page.getByRole('button', { name: '重试' }).click()
  await expect(card.locator('img')).toHaveCount(3)
  await expect(page.getByRole('dialog')).toBeHidden()
  const sizes = await Promise.all((await card.locator('img').all()).map(sizeOf))
  // Without a comparator, sort compares the pairs as text, so "1440,1920" comes before "300,400",
  // and the order in which uploads finish doesn't matter. The large photo shrinks by 0.48, from
  // 3000 × 4000 to 1440 × 1920. Small ones keep their size.
  expect(sizes.sort()).toEqual([
    [1440, 1920],
    [300, 400],
    [300, 400],
  ])

  await card.getByRole('button', { name: '删除图片2' }).click()
  await expect(card.locator('img')).toHaveCount(2)
  // The piece logs the number of pictures after each change: three after the retry, two after the
  // deletion.
  await expect(events).toContainText('ok 3 ok 2')
})

test('an upload can be cancelled without messages on other pages', async ({ page }) => {
  await openPiece(page, 'image-uploader')
  const card = page.locator('[data-part=profile]')
  // The handler neither answers nor continues the request, so the upload hangs until it is
  // cancelled.
  await page.route('**/uploads*', () => undefined)
  await choose(page, card.getByRole('button', { name: '添加图片' }), [await takePhoto(page, 300, 400)])
  await expect(page.getByRole('progressbar')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(card.locator('img')).toHaveCount(0)
  await expect(page.getByRole('status')).toBeEmpty()
})

test('pictures from the phone app’s album are uploaded one after the other', async ({ page }) => {
  // Init scripts run before those of the page, so this has to be registered before the piece is
  // opened. The picker is then there when the page first looks for it.
  await page.addInitScript(() => {
    const pixel = document.createElement('canvas').toDataURL('image/jpeg').split(',')[1]!
    window.imagePicker = {
      // The number of pictures depends on the limit that is passed in. Three arrive below, so the
      // limit must have been 9, and 9 − 6 = 3.
      getPictures: (take, _, { maximumImagesCount: most }) => take(Array(most - 6).fill(pixel)),
    }
  })
  await openPiece(page, 'image-uploader')
  const card = page.locator('[data-part=record]')
  await card.getByRole('button', { name: '选择图片' }).click()
  await page.getByRole('button', { name: '从相册中选择' }).click()
  await expect(card.locator('img')).toHaveCount(3)
  // The whole text is compared, so the three pictures must be reported by one event and not by
  // three.
  await expect(page.locator('.events')).toHaveText('ok 3')
})

test('the viewer pages to the last picture and saves it with its own number', async ({ page }) => {
  await openPiece(page, 'image-viewer')
  await page.getByRole('button', { name: '四张' }).click()
  const viewer = page.getByRole('dialog')
  await expect(viewer).toHaveAccessibleName('图片2，共4张')
  // The viewer opened at picture 2, so it has to turn the page before the download. The saved file
  // must belong to the picture now shown.
  await viewer.getByRole('button', { name: '第3张' }).click()
  const download = page.waitForEvent('download')
  await viewer.getByRole('button', { name: '保存图片' }).click()
  // The number in the name is the picture's own and not its position: the third picture is saved
  // with a 2.
  expect((await download).suggestedFilename()).toBe('护理前-2.JPG')
  await expect(viewer).toBeHidden()

  await page.getByRole('button', { name: '四张' }).click()
  // Four steps from picture 2 would lead to 6. The viewer has to stop at 4, whereas one that
  // started over would be back at 2.
  for (let turn = 0; turn < 4; turn++) await viewer.press('ArrowRight')
  await expect(viewer).toHaveAccessibleName('图片4，共4张')
})

/** Returns for each point whether the picture is red there. Points are fractions of its size. */
const isRedAt = (picture: Locator, points: [number, number][]) =>
  picture.evaluate((image: HTMLImageElement, points) => {
    const canvas = document.createElement('canvas')
    // The canvas has the natural size of the picture, so a fraction of the width or height leads
    // to the same spot at any size on the screen.
    Object.assign(canvas, { width: image.naturalWidth, height: image.naturalHeight })
    const context = canvas.getContext('2d')!
    context.drawImage(image, 0, 0)
    return points.map(([x, y]) => {
      const [red, green] = context.getImageData(canvas.width * x!, canvas.height * y!, 1, 1).data
      // White, grey and black have about as much green as red, so their difference is near 0.
      // Comparing the two channels therefore finds the line on light and dark pictures alike.
      return red! - green! > 100
    })
  }, points)

test('drawings scale with the picture, can be undone, and are saved in it', async ({ page }) => {
  await openPiece(page, 'image-drawing')
  await page.getByRole('button', { name: '长图' }).click()
  const editor = page.getByRole('dialog', { name: '图片标注' })
  const canvas = editor.locator('.konvajs-content')
  const tool = (name: string) => editor.getByRole('button', { name, exact: true })
  await expect(canvas).toBeVisible()
  await editor.getByRole('radio', { name: '大' }).click()

  // This is the line that is looked for in the result. The next one is undone, and the rectangle
  // after it is deleted, so neither may take part in the scaling below.
  await drawLine(page, canvas, [0.4, 0.5], [0.6, 0.5])
  await drawLine(page, canvas, [0.1, 0.1], [0.3, 0.1])
  await tool('撤销').click()
  await tool('方形').click()
  await drawLine(page, canvas, [0.2, 0.2], [0.8, 0.3])
  // This needs a selection, so a shape that has just been drawn must be selected without a further
  // tap.
  await tool('删除所选').click()
  // Five steps double the line around its middle: its start moves from 0.4 to 0.5 − 2 × 0.1 = 0.3.
  // That is why the point at 0.34 is checked below: it is red only if the line has grown. The
  // point at 0.2 stays outside.
  for (let step = 0; step < 5; step++) await tool('放大').click()
  await tool('保存').click()

  const result = page.getByRole('img', { name: '标注后的图片' })
  const [width, height] = await sizeOf(result)
  // One decimal place means a difference below 0.05, which leaves room for sides rounded to whole
  // pixels. The expected ratio is 0.375.
  expect(width! / height!).toBeCloseTo(900 / 2400, 1)
  // Photos are scaled to this size before the upload.
  expect(height).toBe(1920)
  // At double size, the line in the middle extends from 0.3 to 0.7.
  expect(
    await isRedAt(result, [
      [0.5, 0.5],
      [0.34, 0.5],
      [0.2, 0.5],
    ]),
  ).toEqual([true, true, false])
})

test('leaving with an unsaved drawing asks for confirmation', async ({ page }) => {
  await openPiece(page, 'image-drawing')
  await page.getByRole('button', { name: '横图' }).click()
  const editor = page.getByRole('dialog', { name: '图片标注' })
  await drawLine(page, editor.locator('.konvajs-content'), [0.4, 0.5], [0.6, 0.5])
  await page.keyboard.press('Escape')
  // Declining the question keeps the editor open with the drawing in it.
  await page.getByRole('button', { name: '取消' }).click()
  await expect(editor).toBeVisible()
  // With its only line undone, the drawing has nothing left to lose, so the next Escape closes the
  // editor without a question.
  await editor.getByRole('button', { name: '撤销' }).click()
  await page.keyboard.press('Escape')
  await expect(editor).toBeHidden()
})

test('leaving with an unsaved signature asks for confirmation', async ({ page }) => {
  await openPiece(page, 'signature')
  await page.getByRole('button', { name: '签字', exact: true }).click()
  const pad = page.getByRole('dialog', { name: '请签字' })
  await drawLine(page, pad.locator('canvas'), [0.4, 0.3], [0.6, 0.6])
  await page.goBack()
  await page.getByRole('button', { name: '取消' }).click()
  // The strokes must have outlived the question, since the signature can still be confirmed and
  // appears as a picture.
  await pad.getByRole('button', { name: '确认' }).click()
  await expect(page.getByRole('img', { name: '签名' })).toBeVisible()
})
