import type { Settings } from '@/core/settings'

/** The origins under which the server's three parts can be reached. */
export interface Origins {
  main: string
  wecom: string
  frame: string
}

/** The script beside the page that tells the web app its hosts. */
export function settingsScript({ main, wecom, frame }: Origins) {
  const settings: Partial<Settings> = {
    serverHost: main,
    imageHost: main,
    secondImageHost: main,
    testImageHost: main,
    socketHosts: Array.from({ length: 5 }, () => main),
    assetHost: main,
    monitorUrl: `${main}/monitor`,
    monitorKey: 'merchant',
    wecomAuthorizeUrl: `${wecom}/connect/oauth2/authorize`,
    frameParentOrigin: frame,
    upgradeHost: main,
  }
  return `window.QUORVIA_SETTINGS = ${JSON.stringify(settings, null, 2)}\n`
}
