import { getQueryVariable } from './start-address'
import type { StorageWrapper } from './storage'

const switchKey = 'qyr_business_debugConsole'
const mostLines = '5000'

let shown: typeof import('eruda').default | undefined

/** Shows the console for those who look for a fault on a phone: log, network, elements, storage and system. */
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

/** Brings the console back that was switched on before; the address can ask for its code to be there. */
export async function setupDebugConsole(db: StorageWrapper) {
  const isOn = !!db.getItem(switchKey)
  if (isOn) await showDebugConsole().catch(error => console.warn(error))
  else if (getQueryVariable('bug')) await import('eruda').catch(() => undefined)
  else db.setItem(switchKey, 0)
}

/** Switches the console on or off, now and for the next starts. Answers whether it is on. */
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
