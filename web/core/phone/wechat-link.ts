import { message } from '../services'

/** Longest time in milliseconds that a phone needs to show WeChat after a tap on its link. */
const openingTime = 2500

/**
 * Called after a tap on a link to WeChat. Shows a message if the app is still visible after a moment, because browsers
 * don't report whether WeChat is installed.
 */
export function explainMissingWechat() {
  const timer = setTimeout(() => message.showToast({ title: '如未打开微信，请手动打开' }), openingTime)
  const cancel = () => clearTimeout(timer)
  window.addEventListener('blur', cancel, { once: true })
  document.addEventListener('visibilitychange', cancel, { once: true })
}
