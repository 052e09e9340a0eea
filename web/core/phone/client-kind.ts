import { getSystemInfo } from '@/runtime/system-info'

/** Returns the type of this client for the socket's address. It is empty in a browser on a computer. */
export function getClientKind() {
  const { platform, runtime } = getSystemInfo()
  if (runtime === 'mp-weixin') return 'MP_APP'
  return platform === 'devtools' ? '' : 'APP'
}
