import { getSystemInfo } from '@/runtime/system-info'

/** What the socket's server is told about this client; a browser on a desk says nothing. */
export function getClientKind() {
  const { platform, runtime } = getSystemInfo()
  if (runtime === 'mp-weixin') return 'MP_APP'
  return platform === 'devtools' ? '' : 'APP'
}
