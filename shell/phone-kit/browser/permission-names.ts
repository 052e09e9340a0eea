import type { HardwareState } from './hardware'

/** Names of the permissions on Android. On iOS, the keys are the names. */
export const androidNames = {
  camera: 'android.permission.CAMERA',
  photos: 'android.permission.READ_EXTERNAL_STORAGE',
  microphone: 'android.permission.RECORD_AUDIO',
  location: 'android.permission.ACCESS_FINE_LOCATION',
  notifications: 'android.permission.POST_NOTIFICATIONS',
}

export type Service = keyof typeof androidNames

export const getPermissionName = (platform: HardwareState['platform'], service: Service) =>
  platform === 'ios' ? service : androidNames[service]
