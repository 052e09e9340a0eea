import type { Page } from '@playwright/test'
import { decodeQR } from 'qr/decode.js'
import { expect } from './app'

/** Reads the visible poster: its width, the text of its QR code, and a function that returns the colour of a point. */
export async function readPoster(page: Page) {
  const image = page.getByAltText('海报').filter({ visible: true })
  await image.waitFor()
  const { fullWidth, width, height, base64 } = await image.evaluate(async (picture: HTMLImageElement) => {
    await picture.decode()
    // Reduces the picture, because finding the code in a large one is slow.
    const width = Math.round(picture.naturalWidth / 2)
    const height = Math.round(picture.naturalHeight / 2)
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const context = canvas.getContext('2d')!
    context.drawImage(picture, 0, 0, width, height)
    const { data } = context.getImageData(0, 0, canvas.width, canvas.height)
    const blob = new Blob([data])
    const address = await new Promise<string>(resolve => {
      const reader = new FileReader()
      reader.onload = () => resolve(String(reader.result))
      reader.readAsDataURL(blob)
    })
    return { fullWidth: picture.naturalWidth, width, height, base64: address.slice(address.indexOf(',') + 1) }
  })
  const data = new Uint8Array(Buffer.from(base64, 'base64'))
  const colourAt = (x: number, y: number) => {
    const start = 4 * (Math.round(y * height) * width + Math.round(x * width))
    return [...data.slice(start, start + 3)]
  }
  return { width: fullWidth, code: decodeQR({ width, height, data }), colourAt }
}

export async function closePoster(page: Page) {
  await page.goBack()
  await expect(page.getByAltText('海报').filter({ visible: true })).toHaveCount(0)
}
