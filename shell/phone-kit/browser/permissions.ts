/*
 * Answers permission checks and requests from the phone's stored state, and asks the user where no
 * answer is stored yet. Requests for both platforms go through `askForPermission`, which stores
 * the choice under the permission's name. Checks only read the state and don't open a dialog.
 */
import { permissionRefused, type Permissions, type PermissionState } from '../phone'
import type { Hardware } from './hardware'
import { getPermissionName, type Service } from './permission-names'

const permissionTexts: Record<string, string> = {
  CAMERA: '拍摄照片和录制视频',
  READ_EXTERNAL_STORAGE: '访问照片和媒体内容',
  RECORD_AUDIO: '录制音频',
  READ_PHONE_STATE: '获取设备信息',
  ACCESS_FINE_LOCATION: '获取位置信息',
  camera: '访问相机',
  photos: '访问照片',
  microphone: '访问麦克风',
  location: '使用您的位置',
}

/** Simulates permissions. The user's answers are stored until they are changed in the control panel. */
export function createPermissions({ state, ask }: Hardware) {
  async function askForPermission(name: string): Promise<PermissionState> {
    if (state.permissions[name]) return state.permissions[name]
    const short = name.replace('android.permission.', '')
    const choice = await ask({
      kind: 'choice',
      title: `是否允许“Quorvia”${permissionTexts[short] ?? short}？`,
      choices: { granted: '允许', denied: '拒绝' },
    })
    // There is no answer if another dialog has replaced this one. The user is asked again next time.
    if (!choice) return 'denied'
    return (state.permissions[name] = choice === 'granted' ? 'granted' : 'denied')
  }
  const stateOf = (name: string): PermissionState => state.permissions[name] ?? 'undetermined'

  const permissions: Permissions = {
    check(names) {
      const states = names.map(stateOf)
      // The worst state decides: one `denied` outweighs the rest, and one `undetermined` outweighs
      // `granted`. An empty list gives `granted`.
      return states.find(one => one === 'denied') ?? states.find(one => one === 'undetermined') ?? 'granted'
    },
    async request(names) {
      const answer = { granted: [] as string[], deniedPresent: [] as string[], deniedAlways: [] as string[] }
      // Asks one question at a time, because a second dialog would replace the open one and leave
      // it unanswered.
      for (const name of names) {
        // Must be read before asking, which may store an answer; a refusal given just now would
        // otherwise look like an old one.
        const known = state.permissions[name]
        const now = await askForPermission(name)
        // An earlier stored refusal goes to `deniedAlways`; a refusal or a dismissed dialog in
        // this call goes to `deniedPresent`.
        answer[now === 'granted' ? 'granted' : known ? 'deniedAlways' : 'deniedPresent'].push(name)
      }
      return answer
    },
    ios: {
      camera: () => stateOf('camera'),
      photos: () => stateOf('photos'),
      requestCamera: () => askForPermission('camera'),
      requestPhotos: () => askForPermission('photos'),
      recordPermission: () =>
        (({ granted: 1735552628, denied: 1684369017 }) as Record<string, number>)[stateOf('microphone')] ?? 1970168948,
      requestRecordPermission: async () => void (await askForPermission('microphone')),
      // An undetermined permission has no entry here and gives 0.
      locationStatus: () => (({ granted: 4, denied: 2 }) as Record<string, number>)[stateOf('location')] ?? 0,
    },
  }

  return {
    permissions,
    async requirePermission(service: Service) {
      // Looks up the name on each call, because the platform is part of the changeable state:
      // `camera` stays `camera` on iOS but becomes the longer name on Android.
      if ((await askForPermission(getPermissionName(state.platform, service))) !== 'granted')
        throw { code: permissionRefused, errMsg: `fail auth deny: ${service}` }
    },
  }
}
