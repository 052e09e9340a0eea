import { errCode, ShellError } from '../container/results'
import { permissionRefused, type Intercepted, type Phone, type PictureSource } from '../phone-kit/phone'
import { phone } from '../services'
import { withPermissionExplanation } from './banner'
import { operationExplanations } from './explanations'
import { requestAndroidPermission } from './permissions'

interface Step<Options> {
  text: string
  /** Permissions that the operation needs. The banner isn't shown if all are granted. */
  permissions: (options: Options) => string[]
  /** Permission that is requested before the operation. If the user refuses it, the operation isn't carried out. */
  first?: string
}

const refusal = '没有必要的权限'

/**
 * Returns a phone operation that, on Android, shows a banner while the system asks for the permissions that the operation needs. If the
 * operation is called again with the same options object, the banner isn't shown again. If a permission is refused, the operation shows a
 * message and rejects.
 */
function addPermissionInterceptor<Options extends Intercepted, Result>(
  operation: (options: Options) => Promise<Result>,
  { text, permissions, first }: Step<Options>,
) {
  /** Runs the operation. Also shows a message if the permission was refused permanently, because the system doesn't ask again. */
  const run = (options: Options) =>
    operation(options).catch((reason: unknown): never => {
      if (errCode(reason as Error) === `${permissionRefused}`) phone.dialogs.toast(refusal)
      throw reason
    })

  return async (options: Options) => {
    const isSeen = options.permission_intercepted
    options.permission_intercepted = true
    if (isSeen || phone.device.platform !== 'android' || phone.permissions.check(permissions(options)) === 'granted') {
      return run(options)
    }
    return withPermissionExplanation(text, async () => {
      if (first && !(await requestAndroidPermission(first))) {
        phone.dialogs.toast(refusal)
        throw new ShellError(`${permissionRefused}`, `No permission ${first}`)
      }
      return run(options)
    })
  }
}

const camera = 'android.permission.CAMERA'
const album = 'android.permission.READ_EXTERNAL_STORAGE'
const needed = { camera, album }

const permissionsForSources = ({ sources = ['album', 'camera'] }: { sources?: PictureSource[] }) => sources.map(source => needed[source])

/** Makes the phone's operations explain the permissions that they need. Called once at startup. */
export function addPermissionExplanations({ device, pictures, location, scanner }: Phone) {
  pictures.chooseImage = addPermissionInterceptor(pictures.chooseImage, {
    text: operationExplanations.chooseImage,
    permissions: permissionsForSources,
  })
  pictures.chooseVideo = addPermissionInterceptor(pictures.chooseVideo, {
    text: operationExplanations.chooseVideo,
    permissions: permissionsForSources,
  })
  pictures.saveToAlbum = addPermissionInterceptor(pictures.saveToAlbum, {
    text: operationExplanations.saveToAlbum,
    permissions: () => [album],
  })
  location.getLocation = addPermissionInterceptor(location.getLocation, {
    text: operationExplanations.getLocation,
    permissions: () => ['android.permission.ACCESS_FINE_LOCATION'],
  })
  device.dial = addPermissionInterceptor(device.dial, {
    text: operationExplanations.dial,
    permissions: () => ['android.permission.CALL_PHONE'],
  })
  scanner.scanCode = addPermissionInterceptor(scanner.scanCode, {
    text: operationExplanations.scanCode,
    permissions: () => [camera],
    first: camera,
  })
}
