import { isRecord, parseJson } from '../json'

/** Sets the number on the app's icon; 0 takes it away. */
export function nativeSetBadge(number = 0) {
  try {
    navigator.appplugin?.setBadgeNumber({ number })
  } catch {
    // A phone without badges has no need of one.
  }
}

/** Tells the phone app which web-app package to run from its next start on. In a browser there is nothing to tell. */
export function nativeChangeAppInfo(
  info: { appid?: string; [field: string]: unknown },
  onSuccess?: (answer?: unknown) => void,
  onFailure?: (reason: unknown) => void,
) {
  if (!navigator.appplugin) return onSuccess?.()
  navigator.appplugin.changeAppInfo(info, answer => onSuccess?.(answer), reason => onFailure?.(reason))
}

/** Lets the person pick one picture on the phone. It arrives as base64 JPEG data. */
export function nativeImagePicker(
  { sourceType, imgSize }: { sourceType: string; imgSize: unknown },
  onSuccess: (picture: string) => void,
  onFailure?: (reason: unknown) => void,
) {
  const take = (picture: string) => picture && onSuccess(picture)
  navigator.appplugin?.imagePicker(sourceType, [imgSize], '1', 'jpg', 1024, take, reason => onFailure?.(reason))
}

/** The id of the web-app package that the phone app runs; the empty text in a browser, or when the phone doesn't tell. */
export async function readPackageId() {
  const plugin = navigator.appplugin
  if (!plugin) return ''
  const answer = await new Promise<unknown>(resolve => plugin.getAppInfo(resolve, resolve))
  const info = typeof answer === 'string' ? parseJson(answer) : answer
  return isRecord(info) && typeof info.appid === 'string' ? info.appid : ''
}

/** Opens a page of a mini program of WeChat's; answers false where there is no phone app that could. */
export function openMiniProgram(id: string, path: string) {
  const plugin = navigator.appplugin
  plugin?.openMiniProgram?.({ id, path })
  return !!plugin?.openMiniProgram
}

/** Keeps the phone's screen on until the app is closed, for those who watch it. */
export const initScreen = () => navigator.appplugin?.setKeepScreenOn?.(true)
