import { currentEntry } from '@/runtime/browser-history'
import { isScanAddress } from '../phone/scan-address'
import { asSent, shape, text } from '../request/shape'
import { db } from '../services'
import { getQueryVariable, readQuery } from '../start-address'

export const launchKeptKeys = ['launch_scene', 'optScene']

/**
 * Stored record `launch_scene`: the code that the user scanned to open the app. The home page does what the code says, and then sets
 * `isDone`.
 */
export const launchScene = shape({ sceneMsg: text, isDone: asSent<boolean | undefined> })

/** Stored record `optScene`: the `scene` parameter of the address with which the app was opened. */
export const openingScene = shape({ scene: text })

const readScannedAddress = (address: unknown) =>
  typeof address === 'string' && isScanAddress(address) ? readQuery(address.split('?')[1] ?? '') : undefined

/**
 * Stores the `scene` parameter of the start address, such as "profile_k7", for the page that opens. Does nothing after a reload, because
 * the page has already used the scene then.
 */
export function storeOpeningScene() {
  if (currentEntry()) return
  db.removeItem('optScene')
  const scene = getQueryVariable('scene')
  if (scene?.includes('_')) db.setItem('optScene', { scene })
}

/**
 * Stores the scanned code for the home page, unless it is the same as last time. The caller has stored the scanned address as
 * `ScanCodeInfo`.
 */
export function storeLaunchScene() {
  const scanned = readScannedAddress(db.getItem('ScanCodeInfo'))
  if (scanned?.event) {
    const { event, uuid = '', timestamp = '' } = scanned
    const sceneMsg = `${event}@${uuid}@${timestamp}`
    const last = db.getItem('launch_scene', launchScene)
    if (last?.sceneMsg !== sceneMsg) db.setItem('launch_scene', { ...scanned, sceneMsg, isDone: false })
  } else if (scanned) db.removeItem('ScanCodeInfo')
}
