import type { StorageWrapper } from './storage'

const markerKey = 'fromOldVersion'

/** Returns the merchant and environment of the previous version of the phone app, or `undefined` if that wasn't installed. */
export function readOldVersionMarker({ texts }: Pick<StorageWrapper, 'texts'>) {
  const [kind, merchantId, env] = (texts.getItem(markerKey) ?? '').split('__')
  return kind === 'App' ? { merchantId: Number(merchantId) || 0, env: Number(env) || 0 } : undefined
}

export const removeOldVersionMarker = ({ texts }: Pick<StorageWrapper, 'texts'>) => texts.removeItem(markerKey)
