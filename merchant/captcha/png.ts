import { crc32, deflateSync } from 'node:zlib'

const signature = Buffer.from('89504e470d0a1a0a', 'hex')

function chunk(type: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data])
  const [length, sum] = [data.length, crc32(body)].map(number => {
    const bytes = Buffer.alloc(4)
    bytes.writeUInt32BE(number)
    return bytes
  })
  return Buffer.concat([length, body, sum])
}

export type Rgba = [red: number, green: number, blue: number, alpha: number]

/** A PNG picture as a data address, drawn point by point. */
export function drawPng(width: number, height: number, colourAt: (x: number, y: number) => Rgba) {
  const stride = 1 + 4 * width
  const rows = Buffer.alloc(stride * height)
  for (let y = 0; y < height; y++) {
    // Each row holds the differences to the point on the left: soft pictures become a quarter as large.
    rows[y * stride] = 1
    let left = [0, 0, 0, 0]
    for (let x = 0; x < width; x++) {
      const colour = colourAt(x, y).map(Math.round)
      colour.forEach((value, part) => (rows[y * stride + 1 + 4 * x + part] = value - left[part]))
      left = colour
    }
  }
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  // Eight bits for each of red, green, blue and alpha.
  header.set([8, 6], 8)
  const png = [signature, chunk('IHDR', header), chunk('IDAT', deflateSync(rows)), chunk('IEND', Buffer.alloc(0))]
  return `data:image/png;base64,${Buffer.concat(png).toString('base64')}`
}
