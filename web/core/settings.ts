/** Hosts and keys of an installation. They stand in `settings.js` beside the page; none has a built-in value. */
export interface Settings {
  /** Origin of the merchant's server: API, web pages, scan addresses. */
  serverHost: string
  imageHost: string
  secondImageHost: string
  testImageHost: string
  /** Origins of the socket, by environment index. */
  socketHosts: string[]
  /** Origin of logos and of the agreements. */
  assetHost: string
  monitorUrl: string
  monitorKey: string
  /** The page on which WeChat identifies a visitor. */
  wecomAuthorizeUrl: string
  /** Script that brings the interface of WeCom's client into the page. */
  wecomScriptUrl: string
  /** The one origin that may sign the app in when it is shown in a frame. */
  frameParentOrigin: string
  upgradeHost: string
  /** Fills in the sign-in form for those who want to look around; without it there is no such offer. */
  demoAccount: { mobile: string; password: string }
  /** How the makers of the app can be reached: a number to call, and one to add in QQ. */
  serviceHotline: string
  serviceQq: string
  /** Hosts of the page that opens the mini program for linking a WeChat account: production, staging, pre-staging. */
  linkingHosts: string[]
  /** Original id of the mini program with the staff's courses. */
  learningMiniProgramId: string
}

declare global {
  interface Window {
    QUORVIA_SETTINGS?: Partial<Settings>
  }
}

/** A setting's value, or the empty text where the installation has none. */
export function setting<Name extends keyof Settings>(name: Name): Settings[Name] | '' {
  return window.QUORVIA_SETTINGS?.[name] ?? ''
}

const isLoopback = (host: string) => /^(localhost|127(\.\d+){3}|\[::1\]|[^/]+\.localhost)(:\d+)?(\/|$)/.test(host)

/** A configured host as an address: always secure, but for a server on this very machine. */
export function toSecureOrigin(host: string, scheme: 'http' | 'ws' = 'http') {
  const bare = host.replace(/^\w+:\/\//, '').replace(/\/+$/, '')
  const plain = isLoopback(bare) && !/^(https|wss):/.test(host)
  return bare && `${scheme}${plain ? '' : 's'}://${bare}`
}

/** Whether an address that came from outside may be opened or shown: a secure one, or one on this very machine. */
export const isSecureAddress = (address: string) =>
  /^https:\/\//i.test(address) || (/^http:\/\//i.test(address) && isLoopback(address.slice('http://'.length)))
