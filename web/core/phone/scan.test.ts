// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import type { MessageService } from '../message'
import { provideServices } from '../services'
import { nativeScan, readScan } from './scan'

const error = vi.fn()

beforeEach(() => {
  error.mockClear()
  window.QUORVIA_SETTINGS = { serverHost: 'salon.example' }
  provideServices({ message: { error } as unknown as MessageService })
})

test.each([
  ['MOP1', ['write-off', 'MOP1']],
  ['1234567890', ['write-off', '1234567890']],
  ['1234567890123', ['write-off', '1234567890123']],
  ['login@uuid@1', ['login', 'uuid', '1']],
  ['https://salon.example/qyr/crm?event=login&uuid=u%201&t=3', ['login', 'u%201', '3']],
  ['https://salon.example.evil/crm?event=login&uuid=u&t=3', ['https://salon.example.evil/crm?event=login&uuid=u&t=3']],
])('%s', (text, parts) => {
  expect(readScan(text)).toEqual(parts)
})

test('what is no command of the app is refused with a word', () => {
  const onResult = vi.fn()
  const onFailure = vi.fn()
  nativeScan(onResult, onFailure)
  expect(error).toHaveBeenLastCalledWith('扫码异常')

  let text = 'a@b'
  window.hostbridge = { plugins: { barcodeScanner: { scan: take => take({ text, scanType: 'QR_CODE' }) } } }
  nativeScan(onResult, onFailure)
  expect(error).toHaveBeenLastCalledWith('二维码格式异常')
  expect(onFailure).toHaveBeenCalledWith(['a', 'b'])
  text = 'a@b@c'
  nativeScan(onResult)
  expect(onResult).toHaveBeenCalledExactlyOnceWith(['a', 'b', 'c'])
  delete window.hostbridge
})
