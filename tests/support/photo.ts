import type { Page } from '@playwright/test'

/** EXIF data of a photo that has to be rotated by 90° clockwise. */
const rotatedExif = Buffer.from('ffe100224578696600004d4d002a000000080001011200030000000100060000000000000000', 'hex')

/** Creates a portrait photo. Like a phone's camera, it stores the photo in landscape format with EXIF data for the rotation. */
export async function takePhoto(page: Page, width: number, height: number) {
  const address = await page.evaluate(
    ([width, height]) => {
      const canvas = document.createElement('canvas')
      Object.assign(canvas, { width, height })
      const context = canvas.getContext('2d')!
      context.fillStyle = '#cde'
      context.fillRect(0, 0, width!, height!)
      return canvas.toDataURL('image/jpeg')
    },
    [height, width],
  )
  const file = Buffer.from(address.split(',')[1]!, 'base64')
  const buffer = Buffer.concat([file.subarray(0, 2), rotatedExif, file.subarray(2)])
  return { name: 'photo.jpg', mimeType: 'image/jpeg', buffer }
}
