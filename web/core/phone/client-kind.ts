import { getSystemInfo } from '@/runtime/system-info'

/**
 * Returns the type of this client for the socket's address: "APP" on a phone (also in its browser), "MP_APP" in a WeChat mini program, and
 * an empty text on a computer.
 */
export function getClientKind() {
  const { platform, runtime } = getSystemInfo()
  if (runtime === 'mp-weixin') return 'MP_APP'
  return platform === 'devtools' ? '' : 'APP'
}
