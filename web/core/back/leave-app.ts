import { message } from '../services'

const second = 1500

let pressedAt = 0

/** The back key where there is nothing to go back to: pressed twice in a moment, it quits the phone app. */
export function pressExit() {
  if (Date.now() - pressedAt < second) return navigator.app?.exitApp()
  pressedAt = Date.now()
  message.showToast({ title: '再按一次退出' })
}
