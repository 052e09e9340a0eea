import { isApp } from './is-app'

const maxWait = 3500

/** Inside the phone app the first page waits until the phone's services answer, though not for ever. */
export function waitForPhone(): Promise<void> {
  if (!isApp() || window.device?.inited) return Promise.resolve()
  return new Promise(resolve => {
    const left = Math.max(0, maxWait - performance.now())
    setTimeout(resolve, left)
    document.addEventListener('deviceready', () => resolve(), { once: true })
    window.addEventListener('deviceready', () => resolve(), { once: true })
  })
}
