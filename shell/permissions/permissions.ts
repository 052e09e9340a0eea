/*
 * Checks and requests permissions by kind and reduces the answers of both platforms to a common
 * state. On iOS each kind has its own check and request function. On Android a kind stands for one
 * or more permission names, which are checked or requested together, with an explanation on the
 * screen during the request. `ensurePermission` joins the two steps and requests only what isn't
 * granted yet.
 */
import { errCode, errMsg } from '../container/results'
import { createLog } from '../log'
import type { PermissionState } from '../phone-kit/phone'
import { phone } from '../services'
import { withPermissionExplanation } from './banner'
import { permissionExplanations } from './explanations'

const log = createLog('permissions/permissions')

const androidNames = {
  CameraPhotos: ['android.permission.READ_EXTERNAL_STORAGE', 'android.permission.CAMERA'],
  Camera: ['android.permission.CAMERA'],
  Photos: ['android.permission.READ_EXTERNAL_STORAGE'],
  Microphone: ['android.permission.RECORD_AUDIO'],
  Phone: ['android.permission.READ_PHONE_STATE'],
  Location: ['android.permission.ACCESS_FINE_LOCATION'],
}

/**
 * A new kind also needs an entry in both iOS tables and in `permissionExplanations`, or type
 * checking fails.
 */
export type PermissionKind = keyof typeof androidNames

/** State of an iOS permission, or the number that iOS returned if it has no name. */
type IosState = PermissionState | number

const microphoneStates: Record<number, PermissionState> = {
  1970168948: 'undetermined',
  1684369017: 'denied',
  1735552628: 'granted',
}
/**
 * The position is the number that iOS returns, so the order matters: 1 gives `restricted`, 3 and 4
 * both give `granted`.
 */
const locationStates: PermissionState[] = ['undetermined', 'restricted', 'denied', 'granted', 'granted']

/**
 * One refusal is enough for `denied`. The result is never `restricted`: with a granted camera,
 * restricted photos give `undetermined`.
 */
function combineStates(photos: PermissionState, camera: PermissionState): PermissionState {
  const states = [photos, camera]
  if (states.includes('denied')) return 'denied'
  return states.includes('undetermined') || states.includes('restricted') ? 'undetermined' : 'granted'
}

const iosChecks: Record<PermissionKind, () => IosState> = {
  Camera: () => phone.permissions.ios.camera(),
  Photos: () => phone.permissions.ios.photos(),
  CameraPhotos: () => combineStates(phone.permissions.ios.photos(), phone.permissions.ios.camera()),
  Microphone() {
    const value = phone.permissions.ios.recordPermission()
    // A number without a name is passed on as it is. `ensurePermission` then treats it as not
    // granted.
    return microphoneStates[value] ?? value
  },
  // Fixed here and in `iosRequests`, so `ensurePermission('Phone')` gives false on iOS without
  // asking the user.
  Phone: () => 'denied',
  Location() {
    const value = phone.permissions.ios.locationStatus()
    return locationStates[value] ?? value
  },
}

const iosRequests: Record<PermissionKind, () => Promise<IosState>> = {
  Camera: () => phone.permissions.ios.requestCamera(),
  Photos: () => phone.permissions.ios.requestPhotos(),
  async CameraPhotos() {
    const photos = await phone.permissions.ios.requestPhotos()
    // The camera is requested after the photo request is answered, even if the photos were
    // refused.
    return combineStates(photos, await phone.permissions.ios.requestCamera())
  },
  async Microphone() {
    // The answer of the request isn't used; the state is read again instead.
    await phone.permissions.ios.requestRecordPermission()
    return iosChecks.Microphone()
  },
  Phone: async () => 'denied',
  /** Reads the location, because iOS asks the user for this permission when an app reads it for the first time. */
  Location: () =>
    phone.location.getLocation({}).then(
      () => 'granted' as const,
      () => 'denied' as const,
    ),
}

/** Requests Android permissions. Returns 1 if they are granted, 0 if one was refused, -1 if one is refused permanently. */
export async function requestPermissions(names: string[]) {
  try {
    const { granted, deniedPresent, deniedAlways } = await phone.permissions.request(names)
    granted.forEach(name => log('已获取的权限：', name))
    deniedPresent.forEach(name => log('拒绝本次申请的权限：', name))
    deniedAlways.forEach(name => log('永久拒绝申请的权限：', name))
    // Comes first, because one permanent refusal decides the result even if other permissions were
    // granted.
    if (deniedAlways.length) return -1
    // An empty answer gives 0, so it doesn't count as consent.
    return granted.length && !deniedPresent.length ? 1 : 0
  } catch (error) {
    // The message isn't awaited, and the error is thrown on, so callers see a rejection rather
    // than a refusal.
    void phone.dialogs.alert(`申请权限错误：${errCode(error as Error)} = ${errMsg(error as Error)}`)
    throw error
  }
}

export const requestAndroidPermission = async (name: string) => (await requestPermissions([name])) === 1

export const checkPermission = (kind: PermissionKind) =>
  phone.device.platform === 'ios' ? iosChecks[kind]() : phone.permissions.check(androidNames[kind])

export async function requestPermission(kind: PermissionKind): Promise<IosState> {
  if (phone.device.platform === 'ios') return iosRequests[kind]()
  const { title, text } = permissionExplanations[kind]
  const answer = await withPermissionExplanation(`${title}\n${text}`, () => requestPermissions(androidNames[kind]))
  // Both 0 and -1 become `denied`, so callers can't tell a permanent refusal from a single one.
  return answer === 1 ? 'granted' : 'denied'
}

export const ensurePermission = async (kind: PermissionKind) =>
  checkPermission(kind) === 'granted' || (await requestPermission(kind)) === 'granted'
