import { crc32, deflateSync } from 'node:zlib'

const signature = Buffer.from('89504e470d0a1a0a', 'hex')

function toBytes(number: number) {
  const bytes = Buffer.alloc(4)
  bytes.writeUInt32BE(number)
  return bytes
}

function createChunk(type: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data])
  return Buffer.concat([toBytes(data.length), body, toBytes(crc32(body))])
}

export type Rgba = [red: number, green: number, blue: number, alpha: number]

/** Draws a PNG picture and returns it as a data URL. `colourAt` returns red, green, blue and alpha from 0 to 255. */
export function drawPng(width: number, height: number, colourAt: (x: number, y: number) => Rgba) {
  const stride = 1 + 4 * width
  const rows = Buffer.alloc(stride * height)
  for (let y = 0; y < height; y++) {
    // PNG's filter 1: each pixel is stored as the difference to the pixel on its left. This makes pictures with soft colours a
    // quarter as large.
    rows[y * stride] = 1
    let left = [0, 0, 0, 0]
    for (let x = 0; x < width; x++) {
      const colour = colourAt(x, y).map(Math.round)
      colour.forEach((value, part) => (rows[y * stride + 1 + 4 * x + part] = value - left[part]!))
      left = colour
    }
  }
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  // Eight bits per channel, and the colour type 6: red, green, blue and alpha.
  header.set([8, 6], 8)
  const png = [signature, createChunk('IHDR', header), createChunk('IDAT', deflateSync(rows)), createChunk('IEND', Buffer.alloc(0))]
  return `data:image/png;base64,${Buffer.concat(png).toString('base64')}`
}
