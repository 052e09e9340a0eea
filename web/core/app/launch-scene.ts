import { isScanAddress } from '../phone/scan-address'
import { db } from '../services'
import { getQueryVariable, readQuery } from '../start-address'

/** Storage keys that survive a sign-in, because the home page reads them after it. */
export const launchKeptKeys = ['launch_scene', 'optScene']

/** The scanned code that opened the app. The home page handles it. */
export interface LaunchScene {
  sceneMsg: string
  isDone: boolean
  event?: string
  uuid?: string
  timestamp?: string
  [field: string]: unknown
}

/** The query fields of a scanned address, if it belongs to this edition of the app. */
const readScannedAddress = (address: unknown) =>
  typeof address === 'string' && isScanAddress(address) ? readQuery(address.split('?')[1] ?? '') : undefined

/**
 * Stores the scene of the start address, such as "profile_k7", for its page, in place of that of an earlier start. Numbers only
 * say how WeChat was opened.
 */
export function storeOpeningScene() {
  db.removeItem('optScene')
  const scene = getQueryVariable('scene')
  if (scene?.includes('_')) db.setItem('optScene', { scene })
}

/** Stores a scanned code for the home page, each code once. */
export function storeLaunchScene() {
  const scanned = readScannedAddress(db.getItem('ScanCodeInfo'))
  if (scanned?.event) {
    const { event, uuid = '', timestamp = '' } = scanned
    const sceneMsg = `${event}@${uuid}@${timestamp}`
    const last = db.getItem<LaunchScene>('launch_scene')
    if (last?.sceneMsg !== sceneMsg) db.setItem('launch_scene', { ...scanned, sceneMsg, isDone: false })
  } else if (scanned) db.removeItem('ScanCodeInfo')
}
