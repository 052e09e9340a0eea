import { message } from '../services'

const second = 1500

let pressedAt = 0

/** Closes the phone app if the user goes back twice within 1.5 seconds on a page without one below. */
export function pressExit() {
  if (Date.now() - pressedAt < second) return navigator.app?.exitApp()
  pressedAt = Date.now()
  message.showToast({ title: '再按一次退出' })
}
