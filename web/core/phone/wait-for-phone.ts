import { isApp } from './is-app'

const maxWait = 3500

/** Waits until the phone app is ready to receive requests, but at most until 3.5 seconds after the web app was opened. */
export function waitForPhone(): Promise<void> {
  if (!isApp() || window.device?.inited) return Promise.resolve()
  return new Promise(resolve => {
    const left = Math.max(0, maxWait - performance.now())
    setTimeout(resolve, left)
    document.addEventListener('deviceready', () => resolve(), { once: true })
    window.addEventListener('deviceready', () => resolve(), { once: true })
  })
}
