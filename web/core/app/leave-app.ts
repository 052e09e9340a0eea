import { message } from '../services'

/** How long the user has for the second press of the back key, in milliseconds. */
const doublePressTime = 1500

let pressedAt = 0

/** Closes the phone app if it was already called within the last 1.5 seconds. Otherwise asks the user to press the back key again. */
export function exitOnSecondPress() {
  if (Date.now() - pressedAt < doublePressTime) return navigator.app?.exitApp()
  pressedAt = Date.now()
  message.showToast({ title: '再按一次退出' })
}
