/*
 * Checks the size limit: two files of 600 bytes fit into exactly 1200 bytes, but not into 1199.
 */
import { zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { readArchive } from './archive'

it('refuses an archive that grows beyond the limit', () => {
  const archive = zipSync({ 'a.txt': new Uint8Array(600), 'b.txt': new Uint8Array(600) })
  expect(readArchive(archive, 1200)).toHaveLength(2)
  expect(() => readArchive(archive, 1199)).toThrow('more than 1199 bytes')
})
