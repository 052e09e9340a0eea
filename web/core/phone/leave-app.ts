import { message } from '../services'

const doublePressTime = 1500

let pressedAt = 0

/** Closes the phone app when it is called twice within 1.5 seconds. */
export function exitOnSecondPress() {
  if (Date.now() - pressedAt < doublePressTime) return navigator.app?.exitApp()
  pressedAt = Date.now()
  message.showToast({ title: '再按一次退出' })
}
