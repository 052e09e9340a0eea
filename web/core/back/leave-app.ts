import { message } from '../services'

const second = 1500

/** The back key of a page with no other behind it: pressed twice in a moment, it quits the phone app. */
export function createExitKey() {
  let clickBackTimes = 0

  return function pressBack() {
    if (clickBackTimes++) return navigator.app?.exitApp()
    message.showToast({ title: '再按一次退出' })
    setTimeout(() => (clickBackTimes = 0), second)
  }
}
