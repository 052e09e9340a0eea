// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { provideServices } from '@/core/services'
import { notAllowed } from '@/core/wecom/failure'
import { readCode, scanInWecom, scanWithPhone } from './scanned-code'

const error = vi.fn()
const request = vi.fn()
const wecom = { ask: vi.fn() }

beforeEach(() => {
  error.mockClear()
  window.QUORVIA_SETTINGS = { serverHost: 'salon.example' }
  provideServices({ message: { error }, theme: { version: 'qyr', name: 'Quorvia' }, request, wecom } as any)
})

test.each([
  ['MOP1', { kind: 'write-off', code: 'MOP1' }],
  ['1234567890', { kind: 'write-off', code: '1234567890' }],
  ['1234567890123', { kind: 'write-off', code: '1234567890123' }],
  ['write-off@MOP1@1', { kind: 'write-off', code: 'MOP1' }],
  ['login@uuid-7@1', { kind: 'login', uuid: 'uuid-7' }],
  ['attend@11@1741485900000', { kind: 'attend', shopId: '11', checkTime: '1741485900000' }],
  ['https://salon.example/qyr/crm?event=login&uuid=u%201&t=3', { kind: 'login', uuid: 'u%201' }],
  ['https://salon.example.evil/crm?event=login&uuid=u&t=3', { kind: 'unknown' }],
  ['login@@5', { kind: 'unknown' }],
  ['attend@11', { kind: 'unknown' }],
])('%s', (text, code) => {
  expect(readCode(text)).toMatchObject(code)
})

test('the phone’s scanner: a refused camera is explained, a cancelled scan is not', async () => {
  window.hostbridge = { plugins: { barcodeScanner: { scan: take => take({ text: '', scanType: '' }) } } }
  expect(await scanWithPhone()).toBeUndefined()
  expect(error).not.toHaveBeenCalled()
  window.hostbridge.plugins!.barcodeScanner!.scan = (_, fail) => fail({ message: 'barcodeScanner failed' })
  await scanWithPhone()
  expect(error).toHaveBeenCalledWith('相机已被禁止使用，请在设置中启用后继续')
  delete window.hostbridge
})

test('WeCom’s scanner: the server knows what a code of the mini program says', async () => {
  const path = 'pagesD/dashboard/index/index?scene=attend_k12'
  wecom.ask.mockResolvedValueOnce({ result: '', path })
  request.mockResolvedValue({ code: 'SUCCESS', content: { scanResult: 'attend@11@1741485900000' } })
  expect(await scanInWecom('扫一扫')).toEqual({ kind: 'attend', shopId: '11', checkTime: '1741485900000' })
  expect(request).toHaveBeenCalledWith(expect.objectContaining({ url: '/mall/-1/mp_qr_code/k12' }))

  wecom.ask.mockRejectedValueOnce({ code: 'cancelled by user', message: '已取消' })
  expect(await scanInWecom('扫一扫')).toBeUndefined()
  expect(error).not.toHaveBeenCalled()
  wecom.ask.mockRejectedValueOnce(notAllowed)
  await scanInWecom('扫一扫')
  expect(error).toHaveBeenCalledWith(notAllowed.message)
})
