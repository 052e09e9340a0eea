import { getQueryVariable } from './start-address'
import type { StorageWrapper } from './storage'

const switchKey = 'qyr_business_debugConsole'
const mostLines = '5000'

let shown: typeof import('eruda').default | undefined

/** Shows a developer console on the phone: log, network, elements, storage and system. */
async function showDebugConsole() {
  const { default: eruda } = await import('eruda')
  eruda.init({ tool: ['console', 'network', 'elements', 'resources', 'info'], useShadowDom: true, autoScale: true })
  eruda.get('console')?.config.set('maxLogNum', mostLines)
  shown = eruda
}

function hideDebugConsole() {
  shown?.destroy()
  shown = undefined
}

/** Shows the console at the start if it was on before. The parameter `bug` of the start address only loads its code. */
export async function setupDebugConsole(db: StorageWrapper) {
  const isOn = !!db.getItem(switchKey)
  if (isOn) await showDebugConsole().catch(error => console.warn(error))
  else if (getQueryVariable('bug')) await import('eruda').catch(() => undefined)
  else db.setItem(switchKey, 0)
}

/** Switches the console on or off, also for the next starts. Returns whether it is on. */
export async function switchDebugConsole(db: StorageWrapper) {
  if (shown) {
    hideDebugConsole()
    db.removeItem(switchKey)
    return false
  }
  db.setItem(switchKey, 1)
  await showDebugConsole()
  return true
}
