/** Addresses and keys that differ between installations. They are set in `settings.js` next to the app's page. */
export interface Settings {
  serverHost: string
  imageHost: string
  secondImageHost: string
  testImageHost: string
  /** Origins for the socket connection, one for each server environment. */
  socketHosts: string[]
  /** Origin of logos, the privacy policy and the user agreement. */
  assetHost: string
  monitorUrl: string
  monitorKey: string
  /** Address of WeCom's authorisation page, which identifies the user. */
  wecomAuthorizeUrl: string
  /** Address of the script that connects a page with the WeCom app. */
  wecomScriptUrl: string
  /** Origin of the only website that can sign users in when it shows the app in a frame. */
  frameParentOrigin: string
  /** Account with which visitors can try the app. If it isn't set, the sign-in page offers no demo account. */
  demoAccount: { mobile: string; password: string }
  /** Phone number of the app's support. `serviceQq` is its QQ account. */
  serviceHotline: string
  serviceQq: string
  /** Hosts of the page for linking a WeChat account, one for each server environment. */
  linkingHosts: string[]
  /** Id of the mini program with training courses for employees. */
  learningMiniProgramId: string
}

declare global {
  interface Window {
    QUORVIA_SETTINGS?: Partial<Settings>
  }
}

export function setting<Name extends keyof Settings>(name: Name): Settings[Name] | '' {
  return window.QUORVIA_SETTINGS?.[name] ?? ''
}

const isLoopback = (host: string) => /^(localhost|127(\.\d+){3}|\[::1\]|[^/]+\.localhost)(:\d+)?(\/|$)/.test(host)

/**
 * Returns a host or address with a secure scheme: "https://…" or "wss://…". Keeps a path, but removes slashes at the end. Only servers on
 * this computer can be used without encryption.
 */
export function toSecureOrigin(host: string, scheme: 'http' | 'ws' = 'http') {
  const bare = host.replace(/^\w+:\/\//, '').replace(/\/+$/, '')
  const plain = isLoopback(bare) && !/^(https|wss):/.test(host)
  return bare && `${scheme}${plain ? '' : 's'}://${bare}`
}

export const isSecureAddress = (address: string) =>
  /^https:\/\//i.test(address) || (/^http:\/\//i.test(address) && isLoopback(address.slice('http://'.length)))
