import { message } from '../services'

/** How long the user has for the second press of the back key, in milliseconds. */
const doublePressTime = 1500

let pressedAt = 0

export function exitOnSecondPress() {
  if (Date.now() - pressedAt < doublePressTime) return navigator.app?.exitApp()
  pressedAt = Date.now()
  message.showToast({ title: '再按一次退出' })
}
