import type { HardwareState } from './hardware'

/** What the phone asks its user for before an app gets it. iOS knows these services by our words, Android by its own. */
export const androidNames = {
  camera: 'android.permission.CAMERA',
  photos: 'android.permission.READ_EXTERNAL_STORAGE',
  microphone: 'android.permission.RECORD_AUDIO',
  location: 'android.permission.ACCESS_FINE_LOCATION',
  notifications: 'android.permission.POST_NOTIFICATIONS',
}

export type Service = keyof typeof androidNames

export const permissionName = (platform: HardwareState['platform'], service: Service) =>
  platform === 'ios' ? service : androidNames[service]
