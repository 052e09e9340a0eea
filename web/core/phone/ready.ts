import { isApp } from './is-app'

const patience = 3500

/** Inside the phone app the first page waits until the phone's services answer, though not for ever. */
export function phoneIsReady(): Promise<void> {
  if (!isApp() || window.device?.inited) return Promise.resolve()
  return new Promise(resolve => {
    const left = Math.max(0, patience - performance.now())
    setTimeout(resolve, left)
    document.addEventListener('deviceready', () => resolve(), { once: true })
    window.addEventListener('deviceready', () => resolve(), { once: true })
  })
}
