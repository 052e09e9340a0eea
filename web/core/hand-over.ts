import type { StorageWrapper } from './storage'

const markerKey = 'fromOldVersion'

/** The previous generation of the phone app hands over to this one: for which merchant, in which environment. */
export function readHandOver({ texts }: Pick<StorageWrapper, 'texts'>) {
  const [kind, merchantId, env] = (texts.getItem(markerKey) ?? '').split('__')
  return kind === 'App' ? { merchantId: Number(merchantId) || 0, env: Number(env) || 0 } : undefined
}

export const endHandOver = ({ texts }: Pick<StorageWrapper, 'texts'>) => texts.removeItem(markerKey)
