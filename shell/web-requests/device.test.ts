import { beforeEach, expect, it, vi } from 'vitest'
import { noReply } from './handlers'
import { testEvents } from './test-events'

beforeEach(() => void vi.spyOn(console, 'log').mockImplementation(() => {}))

it('reports a missing call plug-in', async () => {
  const { phone, ask } = testEvents()
  phone.calls = undefined
  await expect(ask('placeCall', { number: '1' })).rejects.toMatchObject({ code: 'no_method_err' })
})

it('changes the volume for valid directions on Android only', async () => {
  const { phone, ask } = testEvents()
  for (const direction of [0, 1, '1', 2, undefined]) await ask('setVolume', direction as number)
  phone.device.platform = 'ios'
  await ask('setVolume', 1)
  expect(vi.mocked(phone.device.changeVolume).mock.calls).toEqual([[-1], [1]])
})

it('reads the serial port only if it is enabled', async () => {
  const callWhenReady = vi.fn()
  const page = { page: { callWhenReady } as never }
  const without = testEvents()
  await without.ask('setSerialPort', {}, '1', page)
  expect(without.phone.extras.serialPort.start).not.toHaveBeenCalled()

  const { phone, ask } = testEvents(undefined, { serialPort: true, serialPortDevicePath: '/dev/tty1', serialPortBaudrate: 9600 })
  expect(await ask('setSerialPort', { serialPortBaudrate: 4800 }, '1', page)).toBe(noReply)
  const [options, listener] = vi.mocked(phone.extras.serialPort.start).mock.calls[0]!
  expect(options).toEqual({ devicePath: '/dev/tty1', baudrate: 4800 })
  listener({ data: `'` })
  expect(callWhenReady).toHaveBeenCalledWith('triggerSerialPortData', `'`)
})

it('deletes the recording’s file and reports which step failed', async () => {
  const { phone, ask } = testEvents()
  const stopsWith = (path: string) => {
    vi.mocked(phone.recorder.onStop).mockImplementation(listener => {
      queueMicrotask(() => listener({ tempFilePath: path, duration: 1, fileSize: 1 }))
      return () => {}
    })
  }
  await phone.files.write('/a.mp3', 'sound')
  stopsWith('/a.mp3')
  expect((await ask('endRecord')).data.audioContent).toBe(`data:audio/mpeg;base64,${btoa('sound')}`)
  expect(await phone.files.exists('/a.mp3')).toBe(false)

  stopsWith('/missing.mp3')
  await expect(ask('endRecord')).rejects.toThrow('Read Recorder file fail!')
  vi.mocked(phone.recorder.stop).mockImplementation(() => {
    throw new Error('no recorder')
  })
  await expect(ask('endRecord')).rejects.toThrow('Get Recorder Manager fail!')
  vi.mocked(phone.permissions.check).mockReturnValue('denied')
  vi.mocked(phone.permissions.request).mockResolvedValue({ granted: [], deniedPresent: [], deniedAlways: ['x'] })
  await expect(ask('startRecord')).rejects.toThrow('No microphone permission!')
})
