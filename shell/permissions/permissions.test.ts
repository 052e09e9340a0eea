/*
 * Tests how permission states and answers are reduced to one result, and when the explanation
 * popup and the refusal message appear. Each test installs a simulated phone with `provide` before
 * it calls the tested functions, which read the phone from the shared services. Tests of whole
 * operations then call `addPermissionExplanations`, which replaces methods on that phone, so they
 * must call the operation through the phone object afterwards.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { createBus } from '../bus'
import { permissionRefused, type PermissionState, type Phone } from '../phone-kit/phone'
import { testPhone } from '../phone-kit/test-phone'
import { provideShell } from '../services'
import { checkPermission, ensurePermission, requestPermission, requestPermissions } from './permissions'
import { addPermissionExplanations } from './explained-operations'

beforeEach(() => void vi.spyOn(console, 'log').mockImplementation(() => {}))

/**
 * Collects the text of each explanation popup in `explained`, so that a test can count and compare
 * them.
 */
function provide(phone = testPhone()) {
  const explained: string[] = []
  const bus = createBus()
  bus.on('permission-popup', ({ content }) => explained.push(content))
  provideShell({ phone, bus })
  return { phone, explained }
}

/** Uses an iPhone on which the permissions have these states, also after a request. */
const iosStates = (photos: PermissionState, camera: PermissionState, others: Partial<Phone['permissions']['ios']> = {}) =>
  provide(
    testPhone({
      device: { platform: 'ios' },
      permissions: {
        ios: {
          ...testPhone().permissions.ios,
          photos: () => photos,
          camera: () => camera,
          // Requests give the same states as the checks, so one expected value fits both
          // `checkPermission` and `requestPermission`.
          requestPhotos: async () => photos,
          requestCamera: async () => camera,
          ...others,
        },
      },
    }),
  )

// A refusal outweighs everything else. Any other state that isn't `granted` gives `undetermined`,
// so restricted photos with a granted camera don't stay `restricted`.
it.each<[PermissionState, PermissionState, PermissionState]>([
  ['denied', 'granted', 'denied'],
  ['restricted', 'granted', 'undetermined'],
  ['granted', 'undetermined', 'undetermined'],
  ['granted', 'granted', 'granted'],
])('combines iOS permissions: photos %s and camera %s', async (photos, camera, both) => {
  iosStates(photos, camera)
  expect(checkPermission('CameraPhotos')).toBe(both)
  expect(await requestPermission('CameraPhotos')).toBe(both)
})

it('converts iOS permission numbers', () => {
  const read = (status: number, record: number) => {
    iosStates('granted', 'granted', { locationStatus: () => status, recordPermission: () => record })
    return [checkPermission('Location'), checkPermission('Microphone')]
  }
  expect(read(3, 1970168948)).toEqual(['granted', 'undetermined'])
  expect(read(4, 1684369017)).toEqual(['granted', 'denied'])
  // 1 has a name as a location status but not as a microphone state, so the microphone number
  // comes back unchanged.
  expect(read(1, 1)).toEqual(['restricted', 1])
})

// A permanent refusal outweighs a granted permission. In the last row nothing was refused but
// nothing was granted either, which must not count as success.
it.each([
  [{ granted: ['a'], deniedPresent: [], deniedAlways: ['b'] }, -1],
  [{ granted: ['a'], deniedPresent: ['b'], deniedAlways: [] }, 0],
  [{ granted: ['a'], deniedPresent: [], deniedAlways: [] }, 1],
  [{ granted: [], deniedPresent: [], deniedAlways: [] }, 0],
])('converts the Android result %o', async (answer, expected) => {
  const { phone } = provide()
  vi.mocked(phone.permissions.request).mockResolvedValue(answer)
  expect(await requestPermissions(['a', 'b'])).toBe(expected)
})

it('requests only missing permissions and explains why', async () => {
  const { phone, explained } = provide()
  // The simulated phone grants everything at first, so no request may follow.
  expect(await ensurePermission('Microphone')).toBe(true)
  expect(phone.permissions.request).not.toHaveBeenCalled()
  vi.mocked(phone.permissions.check).mockReturnValue('undetermined')
  expect(await ensurePermission('Microphone')).toBe(true)
  // A single entry proves that the first call, with the permission already granted, showed no
  // popup.
  expect(explained).toEqual(['录音权限说明\n便于使用声音克隆，或者语音转文字等功能'])
})

it('shows the explanation until the operation ends, once per options object and never on iOS', async () => {
  // Fails each time, so the test also covers hiding the popup after an error.
  const choose = vi.fn(async () => {
    throw new Error('cancelled')
  })
  const { phone, explained } = provide(testPhone({ pictures: { chooseImage: choose }, permissions: { check: () => 'undetermined' } }))
  addPermissionExplanations(phone)
  // Both Android calls share this object, because the first call marks it and the mark suppresses
  // the second popup.
  const options = { count: 1 }
  await expect(phone.pictures.chooseImage(options)).rejects.toThrow('cancelled')
  expect(phone.pages.hideWindow).toHaveBeenCalledOnce()
  await expect(phone.pictures.chooseImage(options)).rejects.toThrow('cancelled')
  phone.device.platform = 'ios'
  // New options carry no mark, so here only the platform can suppress the popup.
  await expect(phone.pictures.chooseImage({ count: 1 })).rejects.toThrow('cancelled')
  expect(explained).toHaveLength(1)
})

it.each(['android', 'ios'] as const)('shows a message on %s if the camera permission was refused', async platform => {
  // The first failure has a different code and must stay without a message; later ones have the
  // code for a refused permission.
  const chooseImage = vi.fn().mockRejectedValueOnce({ code: -2 }).mockRejectedValue({ code: permissionRefused })
  const { phone } = provide(testPhone({ device: { platform }, pictures: { chooseImage } }))
  addPermissionExplanations(phone)
  await expect(phone.pictures.chooseImage({ count: 1 })).rejects.toBeTruthy()
  expect(phone.dialogs.toast).not.toHaveBeenCalled()
  await expect(phone.pictures.chooseImage({ count: 1 })).rejects.toBeTruthy()
  expect(phone.dialogs.toast).toHaveBeenCalledWith('没有必要的权限')
})

it('opens the scanner only with the camera permission', async () => {
  const { phone } = provide(testPhone({ permissions: { check: () => 'undetermined' } }))
  // Keeps the original operation before it is replaced, so that its calls show whether the scanner
  // was really opened.
  const { scanCode } = phone.scanner
  addPermissionExplanations(phone)
  await phone.scanner.scanCode({})
  vi.mocked(phone.permissions.request).mockResolvedValue({ granted: [], deniedPresent: ['camera'], deniedAlways: [] })
  await expect(phone.scanner.scanCode({})).rejects.toThrow('No permission')
  expect(phone.dialogs.toast).toHaveBeenCalledWith('没有必要的权限')
  // The second scan was rejected before it reached the scanner, so the count stays at one.
  expect(scanCode).toHaveBeenCalledOnce()
})
