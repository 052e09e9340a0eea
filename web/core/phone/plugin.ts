import { isRecord, parseJson } from '../json'

/** Sets the number on the app's icon. 0 removes the number. */
export function nativeSetBadge(number = 0) {
  try {
    navigator.appplugin?.setBadgeNumber({ number })
  } catch {}
}

/** Sets the version of the web app that the phone app uses from its next start. In a browser, only calls `onSuccess`. */
export function nativeChangeAppInfo(
  info: { appid?: string; [field: string]: unknown },
  onSuccess?: (answer?: unknown) => void,
  onFailure?: (reason: unknown) => void,
) {
  if (!navigator.appplugin) return onSuccess?.()
  navigator.appplugin.changeAppInfo(
    info,
    answer => onSuccess?.(answer),
    reason => onFailure?.(reason),
  )
}

/**
 * Lets the user choose a picture on the phone. `onSuccess` is called with a JPEG as base64 text. `imgSize` is the maximum width and height
 * in pixels, or `[0]` for the original size.
 */
export function nativeImagePicker(
  { sourceType, imgSize }: { sourceType: string; imgSize: unknown },
  onSuccess: (picture: string) => void,
  onFailure?: (reason: unknown) => void,
) {
  const take = (picture: string) => picture && onSuccess(picture)
  navigator.appplugin?.imagePicker(sourceType, [imgSize], '1', 'jpg', 1024, take, reason => onFailure?.(reason))
}

/** Returns the id of the web-app package that the phone loads, such as "qyr_app_CRM", or an empty text in a browser. */
export async function readPackageId() {
  const plugin = navigator.appplugin
  if (!plugin) return ''
  const answer = await new Promise<unknown>(resolve => plugin.getAppInfo(resolve, resolve))
  const info = typeof answer === 'string' ? parseJson(answer) : answer
  return isRecord(info) && typeof info.appid === 'string' ? info.appid : ''
}

/** Opens a page of a WeChat mini program. Returns `false` if that isn't possible: in a browser and in old versions of the phone app. */
export function openMiniProgram(id: string, path: string) {
  const plugin = navigator.appplugin
  plugin?.openMiniProgram?.({ id, path })
  return !!plugin?.openMiniProgram
}

export const keepScreenOn = () => navigator.appplugin?.setKeepScreenOn?.(true)
