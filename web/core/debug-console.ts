import { getQueryVariable } from './start-address'
import type { StorageWrapper } from './storage'

const switchKey = 'qyr_business_debugConsole'
const mostLines = '5000'

let shown: typeof import('eruda').default | undefined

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

/**
 * Shows the console if it was on when the app was closed. If the start address contains the parameter `bug`, loads the
 * console's code without showing it.
 */
export async function setupDebugConsole(db: StorageWrapper) {
  db.keepOnSignOut(switchKey)
  const isOn = !!db.getItem(switchKey)
  if (isOn) await showDebugConsole().catch(error => console.warn(error))
  else if (getQueryVariable('bug')) await import('eruda').catch(() => undefined)
  else db.setItem(switchKey, 0)
}

/** Switches the debug console on or off, and returns whether it is now on. The choice also applies when the app is started again. */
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
