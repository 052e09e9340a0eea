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
