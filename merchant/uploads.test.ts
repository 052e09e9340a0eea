import { expect, test } from 'vitest'
import { createUploadStore } from './uploads'

test('the pictures of one employee displace only their own', () => {
  const uploads = createUploadStore()
  const png = Buffer.from('89504e470d0a1a0a', 'hex')
  const signature = uploads.keep(png, 1001, { customerId: 1 })
  const large = Buffer.concat([png, Buffer.alloc(10_000_000)])
  const paths = Array.from({ length: 12 }, () => uploads.keep(large, 1001, { userId: 1 }))
  expect(paths.map(path => !!uploads.find(path))).toEqual([false, false, ...Array<boolean>(10).fill(true)])
  expect(uploads.find(signature)).toBeDefined()
})
