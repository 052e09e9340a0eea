import { prefixes } from '../environment'
import { getQueryVariable, readQuery } from '../start-address'
import { db, environment, theme } from '../services'
import { secureOrigin, setting } from '../settings'

/** Of a scanned code and the scene it was scanned in: the sign-in may come between it and the home page. */
export const launchKeeps = ['launch_scene', 'optScene']

/** The scanned event that opened the app, for the home page to act on. */
export interface LaunchScene {
  sceneMsg: string
  isDone: boolean
  event?: string
  uuid?: string
  timestamp?: string
  [field: string]: unknown
}

/** The fields of a scanned address, when it is one of the edition's own. */
function readScannedAddress(address: unknown) {
  if (typeof address !== 'string') return undefined
  const server = secureOrigin(setting('serverHost'))
  const landing = `${server}/${theme.version}/crm${prefixes[environment.getEnvFunc()] ?? ''}`
  if (![landing, `${server}/crm`].some(start => address.startsWith(start))) return undefined
  return readQuery(address.split('?')[1] ?? '')
}

/**
 * Leaves word of the code that a mini program was opened by, "KIND_CODE", for the page it is meant for. Scenes by mere
 * numbers say how WeChat was opened.
 */
export function noteOpeningScene() {
  const scene = getQueryVariable('scene')
  if (scene?.includes('_')) db.setItem('optScene', { scene })
}

/** Leaves word of a scanned code for the home page, once for each code. */
export function noteLaunchScene() {
  const scanned = readScannedAddress(db.getItem('ScanCodeInfo'))
  if (scanned?.event) {
    const { event, uuid = '', timestamp = '' } = scanned
    const sceneMsg = `${event}@${uuid}@${timestamp}`
    const last = db.getItem<LaunchScene>('launch_scene')
    if (last?.sceneMsg !== sceneMsg) db.setItem('launch_scene', { ...scanned, sceneMsg, isDone: false })
  } else if (scanned) db.removeItem('ScanCodeInfo')
}
